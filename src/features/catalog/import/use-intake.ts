import { useEffect, useRef, useState } from 'react';
import type { PickedImage } from '#/ui/media/use-image-picker';
import type { ProductForm } from '../editor/product-form';
import type { Photos } from '../editor/use-photos';
import { type ImportField, type ProductImportProposal, planProductImportFill } from './proposal';

export interface ImportNotice {
  filledCount: number;
  keptExisting: boolean;
  howToUseNeedsCheck: boolean;
  photoAdded: boolean;
}

/** Puts what AI proposes into a product's form, and remembers which fields it filled. */
export function useIntake(
  form: ProductForm,
  onChange: (change: Partial<ProductForm>) => void,
  photos: Photos,
) {
  const [proposed, setProposed] = useState<ImportField[]>([]);
  // AI takes its time, and people go on typing: what counts is the form when the proposal comes.
  const latest = useRef(form);
  useEffect(() => {
    latest.current = form;
  });
  const [notice, setNotice] = useState<ImportNotice | null>(null);
  return {
    notice,
    isProposed: (field: ImportField) => proposed.includes(field),
    /** A change by the person: what they touch is theirs. */
    edit: (change: Partial<ProductForm>) => {
      if (proposed.some((field) => field in change)) {
        setProposed(proposed.filter((field) => !(field in change)));
      }
      onChange(change);
    },
    take: async (proposal: ProductImportProposal, photo: PickedImage) => {
      const plan = planProductImportFill(latest.current, proposal);
      onChange(plan.fill);
      setProposed(plan.filled);
      photos.picker.clearError();
      const photoAdded = await photos.addFirst(photo).then(
        () => true,
        () => false,
      );
      setNotice({
        filledCount: plan.filled.length,
        keptExisting: plan.keptExisting.length > 0,
        howToUseNeedsCheck: plan.howToUseNeedsCheck,
        photoAdded,
      });
    },
  };
}

export type Intake = ReturnType<typeof useIntake>;
