/*
 * Draws grey shapes where a profile will appear, inside the same ProfileFrame, so going back and
 * pulling to refresh already work during the first read. The cover and the ring borrow
 * profileTopStyles, so a change to those sizes reaches the placeholder too and the page doesn't
 * jump when the content replaces it.
 */
import { StyleSheet, View } from 'react-native';
import { Skeleton, SkeletonArea } from '#/ui/Skeleton';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { profileTopStyles } from '../photos/ProfileTop';
import { ProfileFrame } from './ProfileFrame';

/** A person or Page that is being read. */
export function ProfileSkeleton({
  onBack,
  onRefresh,
}: {
  onBack: () => void;
  onRefresh: () => Promise<unknown>;
}) {
  const colors = useColors();
  return (
    <ProfileFrame onBack={onBack} onRefresh={onRefresh}>
      <SkeletonArea>
        <Skeleton round={0} style={profileTopStyles.cover} />
        <View style={styles.content}>
          <View style={[profileTopStyles.ring, { backgroundColor: colors.background }]}>
            <Skeleton width={88} height={88} round={radius.full} />
          </View>
          <Skeleton width="55%" height={24} />
          <Skeleton width="35%" />
          <Skeleton width="80%" />
        </View>
      </SkeletonArea>
    </ProfileFrame>
  );
}

const styles = StyleSheet.create({
  content: { gap: 12, paddingHorizontal: spacing.md },
});
