import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Notice } from '#/ui/Notice';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { ProductImportCard } from './ProductImportCard';
import type { ImportNotice, Intake } from './use-intake';

/** The top of a new product's form: AI may fill it in first. */
export function ImportSection({
  pageId,
  disabled,
  intake,
  onProposal,
}: {
  pageId: string;
  disabled: boolean;
  intake: Intake;
  onProposal: () => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('beauty');
  const line = <View style={[styles.line, { backgroundColor: colors.border }]} />;
  return (
    <>
      <Txt size="xs" weight="semibold" color="textSecondary" style={styles.step}>
        {t('addProduct.stepLabel')}
      </Txt>
      <ProductImportCard
        pageId={pageId}
        disabled={disabled}
        onProposal={(proposal, photo) => {
          onProposal();
          return intake.take(proposal, photo);
        }}
      />
      {intake.notice && <Outcome {...intake.notice} />}
      <View style={styles.divider}>
        {line}
        <Txt size="sm" color="textSecondary">
          {t('addProduct.manualDivider')}
        </Txt>
        {line}
      </View>
    </>
  );
}

function Outcome({ filledCount, keptExisting, photoAdded }: ImportNotice) {
  const { t } = useTranslation('beauty');
  const lines = [
    t(`addProduct.aiImport.result.${filledCount > 0 ? 'review' : 'nothingFilled'}`),
    keptExisting && filledCount > 0 && t('addProduct.aiImport.result.keptExisting'),
    photoAdded && t('addProduct.aiImport.result.photoAdded'),
  ];
  return (
    <Notice title={t('addProduct.aiImport.result.title')} text={lines.filter(Boolean).join('\n')} />
  );
}

const styles = StyleSheet.create({
  step: { textTransform: 'uppercase' },
  divider: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  line: { flex: 1, height: 1 },
});
