/*
 * Shows one moderation warning, picked by the id in the route. The query gives null for a
 * malformed id and for a decision whose action is not WARN, so both end in the same not-found
 * state as a missing row. Severity and rationale are each left out when empty, while the creation
 * time stands on every warning found.
 */
import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Card } from '#/ui/Card';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { RelativeTime } from '#/ui/RelativeTime';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { warningQuery } from './decisions';

/**
 * Links a stored severity to a colour role of the theme. The keys are also the last part of a
 * translation key, so a new level needs an entry here and a text: HIGH takes the danger colour and
 * the text warning.severity.HIGH.
 */
const SEVERITIES = { LOW: 'info', MEDIUM: 'warning', HIGH: 'danger' } as const;
type Severity = keyof typeof SEVERITIES;

export function ModerationWarningScreen() {
  const { t } = useTranslation('moderation');
  const { id } = useLocalSearchParams<{ id: string }>();
  const query = useQuery(warningQuery(id));
  return (
    <Screen title={t('warning.title')} onBack={() => goBackOr('/(app)/(feed)')}>
      <Loaded query={query}>
        {(warning) =>
          warning ? (
            <Card>
              {warning.severity && <SeverityBadge severity={warning.severity as Severity} />}
              {warning.rationale && <Txt>{warning.rationale}</Txt>}
              <RelativeTime iso={warning.created_at} />
            </Card>
          ) : (
            <EmptyState icon="warning-outline" title={t('warning.notFound')} />
          )
        }
      </Loaded>
    </Screen>
  );
}

function SeverityBadge({ severity }: { severity: Severity }) {
  const colors = useColors();
  const { t } = useTranslation('moderation');
  // The inner translation gives the word for the level, and the outer one sets that word into the
  // label.
  return (
    <View style={[styles.badge, { backgroundColor: colors[SEVERITIES[severity]] }]}>
      <Txt size="sm" weight="semibold" color="primaryContrast">
        {t('warning.severityLabel', { severity: t(`warning.severity.${severity}`) })}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    alignSelf: 'flex-start',
    paddingHorizontal: 12,
    paddingVertical: spacing.xs,
    borderRadius: radius.full,
  },
});
