import { useTranslation } from 'react-i18next';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { Txt } from '#/ui/Txt';
import { PAGE_ICONS, PAGE_KINDS } from '../page-categories';
import { ChoiceRow } from './ChoiceRow';
import { openDetails } from './CreatePageTypeScreen';

/** For a professional Page: which profession. */
export function CreatePageProfessionalCategoryScreen() {
  const { t } = useTranslation('pages');
  return (
    <Screen
      title={t('createPage.subcategoryTitle')}
      onBack={() => goBackOr('/(app)/(create)/page/category')}
    >
      <Txt color="textSecondary">{t('createPage.subcategoryHint')}</Txt>
      {PAGE_KINDS.PROFESSIONNELLE.map((category) => (
        <ChoiceRow
          key={category}
          icon={PAGE_ICONS[category]}
          title={t(`createPage.categories.${category}`)}
          text={t(`createPage.categories.${category}_DESC`)}
          onPress={() => openDetails(category)}
        />
      ))}
    </Screen>
  );
}
