import { useQuery } from '@tanstack/react-query';
import { type Href, router, useIsFocused } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { ActiveActor } from '#/core/actor';
import { ForActor } from '#/core/ForActor';
import { Button } from '#/ui/Button';
import { Icon, type IconName } from '#/ui/Icon';
import { IconButton } from '#/ui/IconButton';
import { LinkCard } from '#/ui/LinkCard';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { Txt } from '#/ui/Txt';
import { type ColorRole, useColors } from '#/ui/theme';
import { iconSize, radius } from '#/ui/tokens';
import { CAPTURE_ROUTE } from '../scan-kinds';
import { DeleteScanSheet } from './DeleteScanSheet';
import { ScanRow, scanKey, useScanPictures } from './ScanRow';
import { type PastScan, scanHistoryQuery } from './scan-history';

const RECENT = 3;

const openHistory = () => router.push('/(app)/(scanner)/scan-history');

/** Where every scan begins. */
export function ScannerHubScreen() {
  const { t } = useTranslation('scanner');
  return (
    <Screen
      title={t('hub.title')}
      onBack={() => goBackOr('/(app)/(feed)')}
      trailing={
        <IconButton icon="time-outline" label={t('hub.historyButton')} onPress={openHistory} />
      }
    >
      <HubCard
        name="authenticityCard"
        icon="shield-checkmark-outline"
        color="info"
        to={CAPTURE_ROUTE.PRODUCT_AUTHENTICITY}
      />
      <HubCard
        name="skinCard"
        icon="sparkles-outline"
        color="primary"
        to={{ pathname: CAPTURE_ROUTE.SKIN_ANALYSIS, params: { zone: 'FACE' } }}
      />
      <HubCard
        name="assistantCard"
        icon="chatbubbles-outline"
        color="success"
        to="/(app)/(scanner)/assistant"
      />
      <ForActor>{(actor) => <RecentScans actor={actor} />}</ForActor>
    </Screen>
  );
}

function HubCard({
  name,
  icon,
  color,
  to,
}: {
  name: 'authenticityCard' | 'skinCard' | 'assistantCard';
  icon: IconName;
  color: ColorRole;
  to: Href;
}) {
  const colors = useColors();
  const { t } = useTranslation('scanner');
  return (
    <LinkCard
      title={t(`hub.${name}.title`)}
      text={t(`hub.${name}.subtitle`)}
      onPress={() => router.push(to)}
      leading={
        <View style={[styles.badge, { backgroundColor: colors[color] }]}>
          <Icon name={icon} size={iconSize.xl} color={colors.primaryContrast} />
        </View>
      }
    />
  );
}

function RecentScans({ actor }: { actor: ActiveActor }) {
  const { t } = useTranslation('scanner');
  const subscribed = useIsFocused();
  const { data: scans = [] } = useQuery({ ...scanHistoryQuery(actor, RECENT), subscribed });
  const pictures = useScanPictures(scans);
  const [leaving, setLeaving] = useState<PastScan | null>(null);
  if (scans.length === 0) return null;
  return (
    <View>
      <View style={styles.heading}>
        <Txt heading={2} weight="bold">
          {t('hub.recentTitle')}
        </Txt>
        <Button compact kind="ghost" title={t('hub.recentSeeAll')} onPress={openHistory} />
      </View>
      {scans.map((scan) => (
        <ScanRow
          key={scanKey(scan)}
          compact
          scan={scan}
          picture={pictures[scan.storage_path]}
          onDelete={() => setLeaving(scan)}
        />
      ))}
      <DeleteScanSheet scan={leaving} onClose={() => setLeaving(null)} />
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    width: 56,
    height: 56,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
  },
  heading: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
});
