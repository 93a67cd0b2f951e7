import { queryOptions } from '@tanstack/react-query';
import { z } from 'zod';
import { supabase } from '#/core/client';
import { unwrap, unwrapFunction } from '#/core/errors';
import { resizeToNearestPreset } from '#/ui/media/image-compression';
import type { PickedImage } from '#/ui/media/use-image-picker';
import type { ProductImportProposal } from './proposal';

/** How many fills a Page has left this month; null when it has no wallet. */
export const importWalletQuery = (pageId: string) =>
  queryOptions({
    queryKey: ['product-import-wallet', pageId],
    queryFn: async () =>
      unwrap(
        await supabase
          .from('product_import_wallets')
          .select('balance, period_renews_at')
          .eq('page_id', pageId)
          .maybeSingle(),
      ),
  });

const proposalSchema: z.ZodType<ProductImportProposal> = z.object({
  name: z.string(),
  brand: z
    .string()
    .nullish()
    .transform((brand) => brand ?? null),
  categories: z.array(z.string()),
  customCategory: z.string().optional(),
  skinTypes: z.array(z.string()),
  ageGroups: z.array(z.string()),
  quantity: z
    .string()
    .nullish()
    .transform((quantity) => quantity ?? null),
  description: z.string(),
  howToUse: z.string(),
  howToUseSource: z.string().optional(),
});

const MAX_SIDE = 1280;

/** A photo as it is sent: small enough for a slow network, and still legible. */
export const prepareImportPhoto = ({ uri, width, height }: PickedImage) =>
  resizeToNearestPreset(uri, width, height, 'PAGE', MAX_SIDE);

/** Has AI write the listing of the product on a photo. */
export async function requestProductImport(
  pageId: string,
  imageBase64: string,
): Promise<ProductImportProposal> {
  const reply = await unwrapFunction(
    await supabase.functions.invoke<{ product: unknown }>('product-import', {
      body: { pageId, imageBase64, mimeType: 'image/jpeg' },
    }),
  );
  return proposalSchema.parse(reply?.product);
}
