import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { InlineMarkdownText } from '#/features/assistant/markdown/InlineMarkdownText';
import { SectionCard } from '#/features/scanner/result/SectionCard';
import { Icon } from '#/ui/Icon';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { capitalise, type NormalizedSkinReport } from '../report';

/** Which ingredients to look for, and which to leave. */
export function ActivesSection({ report }: { report: NormalizedSkinReport }) {
  const { t } = useTranslation('scanner');
  const { activesToFavor, activesToAvoid } = report;
  if (activesToFavor.length + activesToAvoid.length === 0) return null;
  return (
    <SectionCard icon="flask-outline" title={t('skinAnalysis.sections.actives')}>
      <Txt size="sm" color="textSecondary">
        {t('skinAnalysis.actives.intro')}
      </Txt>
      <ActivesTable
        kind="favor"
        rows={activesToFavor.map(({ name, role }) => ({ name, text: role }))}
      />
      <ActivesTable
        kind="avoid"
        rows={activesToAvoid.map(({ name, reason }) => ({ name, text: reason }))}
      />
    </SectionCard>
  );
}

const LOOK = {
  favor: { color: 'success', icon: 'checkmark-circle' },
  avoid: { color: 'danger', icon: 'close-circle' },
} as const;

function ActivesTable({
  kind,
  rows,
}: {
  kind: keyof typeof LOOK;
  rows: { name: string; text: string }[];
}) {
  const colors = useColors();
  const { t } = useTranslation('scanner');
  if (rows.length === 0) return null;
  const { color, icon } = LOOK[kind];
  return (
    <View style={[styles.table, { borderColor: `${colors[color]}47` }]}>
      <View style={[styles.row, { backgroundColor: `${colors[color]}1A` }]}>
        <View style={[styles.name, styles.title]}>
          <Icon name={icon} size={iconSize.sm} color={colors[color]} />
          <Txt size="sm" weight="bold" color={color} style={styles.text}>
            {t(`skinAnalysis.actives.${kind}Title`)}
          </Txt>
        </View>
        <Txt size="sm" weight="semibold" color="textSecondary" style={styles.text}>
          {t(`skinAnalysis.actives.${kind}Column`)}
        </Txt>
      </View>
      {rows.map(({ name, text }, index) => (
        <View
          key={index}
          style={[styles.row, index % 2 === 1 && { backgroundColor: colors.background }]}
        >
          <Txt selectable size="sm" weight="bold" style={styles.name}>
            {capitalise(name)}
          </Txt>
          <InlineMarkdownText size="sm" text={text} style={styles.text} />
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  table: { borderWidth: 1, borderRadius: radius.md, overflow: 'hidden' },
  row: { flexDirection: 'row', gap: spacing.sm, padding: 10 },
  name: { width: '36%' },
  title: { flexDirection: 'row', gap: spacing.xs },
  text: { flex: 1 },
});
