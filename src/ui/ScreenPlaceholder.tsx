import { useRouter } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useColors } from './theme';
import { minTouchTarget, spacing, typography, weight } from './tokens';

interface Props {
  screenId: string;
  title: string;
  description?: string;
}

/** A screen that is announced but not built. Its status line and button are French everywhere. */
export function ScreenPlaceholder({ screenId, title, description }: Props) {
  return <Frame title={title} description={description} status={`${screenId} — en construction`} />;
}

/** The placeholder of a numbered screen, with its title and description from the register. */
export function PlannedScreen({ code }: { code: string }) {
  const { t } = useTranslation('screens');
  return (
    <ScreenPlaceholder
      screenId={code}
      title={t(`${code}.title`)}
      description={t(`${code}.description`)}
    />
  );
}

/** Holds a route open until its feature brings the screen. */
export function UnbuiltScreen({ fr, en }: { fr: string; en: string }) {
  const { i18n } = useTranslation();
  return <Frame title={i18n.language === 'en' ? en : fr} status="En construction" />;
}

function Frame(props: { title: string; description?: string; status: string }) {
  const colors = useColors();
  const router = useRouter();
  const secondary = { color: colors.textSecondary };
  return (
    <View style={[styles.screen, { backgroundColor: colors.background }]}>
      <Text role="heading" style={[styles.title, { color: colors.textPrimary }]}>
        {props.title}
      </Text>
      {props.description ? (
        <Text style={[styles.description, secondary]}>{props.description}</Text>
      ) : null}
      <Text style={[styles.status, secondary]}>{props.status}</Text>
      {router.canGoBack() ? (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="Retour"
          onPress={() => router.back()}
          style={styles.back}
        >
          <Text style={[styles.backText, { color: colors.primary }]}>Retour</Text>
        </Pressable>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing.lg },
  title: {
    fontSize: typography.size.xl,
    fontWeight: weight.bold,
    textAlign: 'center',
    marginBottom: spacing.sm,
  },
  description: { fontSize: typography.size.md, textAlign: 'center', marginBottom: spacing.lg },
  status: { fontSize: typography.size.sm },
  back: { marginTop: spacing.lg, minHeight: minTouchTarget, justifyContent: 'center' },
  backText: { fontWeight: weight.semibold },
});
