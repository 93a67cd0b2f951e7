import { useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Avatar } from '#/ui/Avatar';
import { Card } from '#/ui/Card';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { Pill, type PillTone } from '../kit/dashboard-kit';
import { type Field, FieldList } from '../kit/FieldList';
import { useMayStaff } from '../roles';
import { CommercialSegmentCard } from './CommercialSegmentCard';
import { DeleteSection } from './DeleteSection';
import type { Entity, SubscriptionHistoryEntry } from './entities';
import { PlatformPresenceCard } from './PlatformPresenceCard';
import { ScanGiftCard } from './ScanGiftCard';
import { LiftSection, SuspendSection } from './SuspendSection';
import { segmentQuery, segmentTone } from './segment';
import { TierSection } from './TierSection';
import { WarnSection } from './WarnSection';

export interface EntityDetail {
  entity: Entity;
  title: string;
  subtitle?: string;
  avatarUri?: string | null;
  badges: { label: string; tone: PillTone }[];
  fields: Field[];
  /** How the question before a deletion names it. */
  name: string;
  /** Has a role in the console: only who manages the roles can close such an account. */
  isStaff?: boolean;
  isSuspended: boolean;
  /** The suspension that can be lifted. */
  sanctionId?: string;
  isDeleted: boolean;
  tier: string;
  /** The plans that can be given. */
  tiers: readonly string[];
  history: SubscriptionHistoryEntry[];
}

/** An account or a Page: who it is, and what the person may do about it. */
export function AdminEntityDetail(detail: EntityDetail) {
  const { entity, isDeleted } = detail;
  const mayDecide = useMayStaff('PERM-MODERATION');
  const mayManageRoles = useMayStaff('PERM-299');
  const mayClose = mayDecide && (!detail.isStaff || mayManageRoles);
  const mayGive = useMayStaff('PERM-PRICING');
  return (
    <>
      <Header {...detail} />
      <Card>
        <FieldList fields={detail.fields} />
      </Card>
      {/* Nothing more is decided about what was deleted for good. */}
      {mayDecide && !isDeleted && (
        <>
          {mayClose &&
            (detail.isSuspended ? (
              <LiftSection entity={entity} sanctionId={detail.sanctionId} />
            ) : (
              <SuspendSection entity={entity} />
            ))}
          <WarnSection entity={entity} />
        </>
      )}
      <TierSection {...detail} />
      {!isDeleted && (
        <>
          <CommercialSegmentCard entity={entity} />
          {mayGive && <ScanGiftCard entity={entity} />}
        </>
      )}
      {entity.type === 'account' && <PlatformPresenceCard accountId={entity.id} />}
      {mayClose && <DeleteSection entity={entity} name={detail.name} isDeleted={isDeleted} />}
    </>
  );
}

function Header({ entity, title, subtitle, avatarUri, badges, isDeleted }: EntityDetail) {
  const { t } = useTranslation('admin');
  const { data: segment } = useQuery({ ...segmentQuery(entity), enabled: !isDeleted });
  return (
    <>
      <View style={styles.header}>
        <Avatar size={64} uri={avatarUri} name={title} seed={entity.id} />
        <View style={styles.names}>
          <Txt heading={2} size="xl" weight="bold">
            {title}
          </Txt>
          {subtitle && <Txt color="textSecondary">{subtitle}</Txt>}
        </View>
      </View>
      <View style={styles.badges}>
        {badges.map((badge) => (
          <Pill key={badge.label} {...badge} />
        ))}
        {segment && segment !== 'NONE' && (
          <Pill label={t(`commercialSegment.labels.${segment}`)} tone={segmentTone[segment]} />
        )}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  names: { flex: 1 },
  badges: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs },
});
