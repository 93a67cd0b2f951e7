import { useRouter } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { goBackOr } from './navigation';
import { Tap } from './Tap';
import { Txt } from './Txt';
import { useColors } from './theme';
import { minTouchTarget, spacing } from './tokens';

interface Props {
  screenId: string;
  title: string;
  description?: string;
}

/** A planned screen that is not built yet. Its status line and button are always French. */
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

/** Stands in for a screen that is not built yet, with a button that leads away. */
export function UnbuiltScreen({ fr, en }: { fr: string; en: string }) {
  const { t, i18n } = useTranslation('common');
  const isEnglish = i18n.language === 'en';
  return (
    <Frame
      title={isEnglish ? en : fr}
      status={isEnglish ? 'Coming soon' : 'Bientôt disponible'}
      back={t('back')}
      onBack={() => goBackOr('/')}
    />
  );
}

interface FrameProps {
  title: string;
  description?: string;
  status: string;
  back?: string;
  onBack?: () => void;
}

function Frame({ title, description, status, back = 'Retour', onBack }: FrameProps) {
  const colors = useColors();
  const router = useRouter();
  const leave = onBack ?? (router.canGoBack() ? () => router.back() : undefined);
  return (
    <View style={[styles.screen, { backgroundColor: colors.background }]}>
      <Txt heading={1} size="xl" weight="bold" center style={styles.title}>
        {title}
      </Txt>
      {description ? (
        <Txt color="textSecondary" center style={styles.description}>
          {description}
        </Txt>
      ) : null}
      <Txt size="sm" color="textSecondary">
        {status}
      </Txt>
      {leave && (
        <Tap aria-label={back} onPress={leave} style={styles.back}>
          <Txt weight="semibold" color="primary">
            {back}
          </Txt>
        </Tap>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing.lg },
  title: { marginBottom: spacing.sm },
  description: { marginBottom: spacing.lg },
  back: { marginTop: spacing.lg, minHeight: minTouchTarget, justifyContent: 'center' },
});
