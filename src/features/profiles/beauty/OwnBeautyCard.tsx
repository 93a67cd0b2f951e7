import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { IconButton } from '#/ui/IconButton';
import { Txt } from '#/ui/Txt';
import { iconSize } from '#/ui/tokens';
import { BeautyCard, BeautyTags } from './BeautyCard';
import { beautyProfileQuery } from './beauty-profile';

/** The card on one's own profile; hidden until it was read. */
export function OwnBeautyCard({
  accountId,
  isEditable,
}: {
  accountId: string;
  isEditable: boolean;
}) {
  const { t } = useTranslation('pages');
  const { data: beauty } = useQuery({
    ...beautyProfileQuery(accountId),
    subscribed: useIsFocused(),
  });
  if (beauty === undefined) return null;
  const { concerns, favorite_products: products } = beauty ?? {
    concerns: [],
    favorite_products: [],
  };
  return (
    <BeautyCard
      action={
        isEditable && (
          <IconButton
            icon="create-outline"
            label={t('myProfile.editButton')}
            color="primary"
            size={iconSize.md}
            onPress={() => router.push('/(app)/(me)/beauty-profile-edit')}
          />
        )
      }
    >
      {concerns.length + products.length === 0 && (
        <Txt size="sm" color="textSecondary">
          {t('beautyProfile.emptyOwn')}
        </Txt>
      )}
      <BeautyTags title={t('beautyProfileEdit.concernsLabel')} tags={concerns} />
      <BeautyTags
        title={t('beautyProfileEdit.favoriteProductsLabel')}
        tags={products}
        icon="heart"
      />
    </BeautyCard>
  );
}
