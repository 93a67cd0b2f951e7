import { useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { BeautyCard, BeautyTags } from './BeautyCard';
import { publicBeautyProfileQuery } from './beauty-profile';
import { birthdayText } from './birthday';

/** The parts of another person's beauty profile that they show; hidden when there are none. */
export function PublicBeautyCard({ accountId }: { accountId: string }) {
  const { t } = useTranslation('pages');
  const { data: shown } = useQuery(publicBeautyProfileQuery(accountId));
  if (!shown) return null;
  const { skin_type, undertone, concerns, favorite_products, allergies } = shown;
  const birthday = birthdayText(shown.birthdate_day, shown.birthdate_month, shown.birthdate_year);
  const skin = [
    skin_type && t(`beautyProfileEdit.skinTypes.${skin_type}`),
    undertone && t(`beautyProfileEdit.undertones.${undertone}`),
  ].filter((text) => text !== null);
  const count = skin.length + concerns.length + favorite_products.length + allergies.length;
  if (!birthday && count === 0) return null;
  return (
    <BeautyCard>
      {birthday && <BeautyTags tags={[birthday]} icon="gift-outline" />}
      <BeautyTags title={t('beautyProfileEdit.skinTypeLabel')} tags={skin} />
      <BeautyTags title={t('beautyProfileEdit.concernsLabel')} tags={concerns} />
      <BeautyTags
        title={t('beautyProfileEdit.favoriteProductsLabel')}
        tags={favorite_products}
        icon="heart"
      />
      <BeautyTags
        danger
        title={t('beautyProfileEdit.allergiesLabel')}
        tags={allergies}
        icon="warning-outline"
      />
    </BeautyCard>
  );
}
