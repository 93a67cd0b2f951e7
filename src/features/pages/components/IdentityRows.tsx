import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import type { Profile } from '#/features/profiles/profile';
import { PremiumBadge, VerifiedBadge } from '#/ui/badges';
import { Icon } from '#/ui/Icon';
import { ListRow } from '#/ui/ListRow';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import type { ManagedPage } from '../managed-pages';

const AVATAR_SIZE = 48;

interface RowProps {
  isActive: boolean;
  onPress: () => void;
}

export function ProfileRow({
  accountId,
  profile,
  isActive,
  onPress,
}: RowProps & { accountId: string; profile: Profile | null }) {
  const name = profile?.display_name ?? '';
  return (
    <ListRow
      title={name}
      avatar={{ uri: profile?.avatar_url, name, seed: accountId, size: AVATAR_SIZE }}
      badge={profile?.is_premium && <PremiumBadge />}
      trailing={isActive && <ActiveMark />}
      onPress={onPress}
    />
  );
}

export function PageRow({
  page,
  isHidden,
  isActive,
  onPress,
}: RowProps & { page: ManagedPage; isHidden: boolean }) {
  const { t } = useTranslation('pages');
  const { id, name, verification_status: status } = page;
  const isSuspended = status === 'SUSPENDED';
  const trouble =
    (isSuspended && t('switchProfile.suspendedLabel')) ||
    (isHidden && t('switchProfile.quotaHiddenLabel'));
  return (
    <ListRow
      title={name}
      avatar={{ uri: page.avatar_url, name, seed: id, size: AVATAR_SIZE }}
      badge={
        <>
          {status === 'VERIFIED' && <VerifiedBadge />}
          {page.subscription_tier !== 'FREE' && !isSuspended && <PremiumBadge />}
        </>
      }
      trailing={trouble ? <Trouble text={trouble} /> : isActive && <ActiveMark />}
      onPress={onPress}
    />
  );
}

const Trouble = ({ text }: { text: string }) => (
  <Txt size="sm" weight="semibold" color="danger" style={styles.trouble}>
    {text}
  </Txt>
);

function ActiveMark() {
  const colors = useColors();
  const { t } = useTranslation('pages');
  return (
    <View style={styles.active}>
      <Icon name="checkmark-circle" size={iconSize.md} color={colors.primary} />
      <Txt size="sm" weight="semibold" color="primary">
        {t('switchProfile.activeLabel')}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  trouble: { maxWidth: 120, textAlign: 'right' },
  active: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
});
