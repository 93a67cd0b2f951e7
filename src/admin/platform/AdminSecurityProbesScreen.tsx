import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Avatar } from '#/ui/Avatar';
import { Icon } from '#/ui/Icon';
import { Loaded } from '#/ui/Loaded';
import { RelativeTime } from '#/ui/RelativeTime';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';
import { Card, listRowCardStyle, SectionHeader } from '../kit/dashboard-kit';
import { PlatformPage } from './PlatformPage';
import { type SecurityProbeFlag, securityProbesQuery } from './security-probes';

export function AdminSecurityProbesScreen() {
  const { t } = useTranslation('admin');
  const query = useQuery({ ...securityProbesQuery, subscribed: useIsFocused() });
  return (
    <PlatformPage activeKey="securityProbes" title={t('securityProbes.title')}>
      <SectionHeader
        title={t('securityProbes.title')}
        actionLabel={t('securityProbes.refresh')}
        onActionPress={() => query.refetch()}
      />
      <Txt size="sm" color="textSecondary">
        {t('securityProbes.hint')}
      </Txt>
      <Loaded query={query}>
        {(flags) =>
          flags.length === 0 ? (
            <Card>
              <Txt color="textSecondary">{t('securityProbes.empty')}</Txt>
            </Card>
          ) : (
            <View style={styles.flags}>
              {flags.map((flag) => (
                <Flag key={flag.id} flag={flag} />
              ))}
            </View>
          )
        }
      </Loaded>
    </PlatformPage>
  );
}

function Flag({ flag }: { flag: SecurityProbeFlag }) {
  const { t } = useTranslation('admin');
  const colors = useColors();
  const { account_id: id, author, event_count: count, window_minutes: minutes } = flag;
  const name = author?.name ?? t('securityProbes.unknownAccount');
  const summary = t('securityProbes.eventSummary', { count, minutes });
  return (
    <Card
      style={listRowCardStyle}
      accessibilityLabel={name}
      accessibilityHint={summary}
      onPress={() => router.push({ pathname: '/(admin)/accounts/[id]', params: { id } })}
    >
      <View style={styles.flag}>
        <View style={[styles.eye, { backgroundColor: `${colors.danger}1A` }]}>
          <Icon name="eye-outline" size={iconSize.md} color={colors.danger} />
        </View>
        <Avatar uri={author?.avatarUrl} name={name} seed={id} size={40} />
        <View style={styles.words}>
          <Txt weight="semibold" numberOfLines={1}>
            {name}
          </Txt>
          <Txt size="sm" color="textSecondary">
            {summary}
          </Txt>
        </View>
        <RelativeTime iso={flag.created_at} />
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  flags: { gap: spacing.sm },
  flag: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  eye: {
    width: minTouchTarget,
    height: minTouchTarget,
    borderRadius: radius.md,
    alignItems: 'center',
    justifyContent: 'center',
  },
  words: { flex: 1, gap: 2 },
});
