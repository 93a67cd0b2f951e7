import { useQuery } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { errorText, isAnswerLost } from '#/core/errors';
import { useLostPhoto } from '#/ui/media/lost-photo';
import { type PickedImage, useImagePicker } from '#/ui/media/use-image-picker';
import { useNetworkStatus } from '#/ui/use-network-status';
import { importWalletQuery, prepareImportPhoto, requestProductImport } from './product-import';
import { classifyProductImportFailure, type ProductImportProposal } from './proposal';

/** One photo on its way to a listing: chosen, prepared, read by AI. */
export function useProductImport(
  pageId: string,
  onProposal: (proposal: ProductImportProposal, photo: PickedImage) => void,
) {
  const { t } = useTranslation('beauty');
  const picker = useImagePicker();
  const [state, setState] = useState<'IDLE' | 'PREPARING' | 'ANALYZING'>('IDLE');
  const [photo, setPhoto] = useState<PickedImage | null>(null);
  const [failure, setFailure] = useState<string | null>(null);
  const wallet = useQuery({ ...importWalletQuery(pageId), subscribed: useIsFocused() });
  const isBusy = state !== 'IDLE';

  const failureText = (error: unknown) => {
    const message = error instanceof Error ? error.message : '';
    const kind = classifyProductImportFailure(message);
    if (kind === 'noCredit') return t('addProduct.aiImport.failure.noCredit');
    if (kind)
      return `${t(`addProduct.aiImport.failure.${kind}`)} ${t('addProduct.aiImport.notCharged')}`;
    return errorText(isAnswerLost(error) ? error : null);
  };
  const choose = async (pick: () => Promise<PickedImage | null>) => {
    setFailure(null);
    const picked = await pick();
    if (picked) setPhoto(picked);
  };
  const takePhoto = () => choose(picker.pickFromCamera);
  useLostPhoto(takePhoto);
  return {
    state,
    photo,
    failure,
    isBusy,
    isPicking: picker.picking,
    pickerError: picker.errorKey,
    wallet: wallet.data ?? null,
    isOffline: useNetworkStatus().online === false,
    takePhoto,
    pickPhoto: () => choose(picker.pickFromGallery),
    removePhoto: () => {
      setPhoto(null);
      setFailure(null);
    },
    fill: async () => {
      if (!photo || isBusy) return;
      setFailure(null);
      picker.clearError();
      setState('PREPARING');
      try {
        const { base64 } = await prepareImportPhoto(photo);
        setState('ANALYZING');
        const proposal = await requestProductImport(pageId, base64);
        setPhoto(null);
        onProposal(proposal, photo);
      } catch (error) {
        setFailure(failureText(error));
      }
      setState('IDLE');
      void wallet.refetch();
    },
  };
}
