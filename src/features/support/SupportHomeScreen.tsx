/*
 * Shows the entry page of the support centre: a button to report a problem, one to replay the home
 * tour, and the frequent questions as an accordion. The screen holds which question is open and
 * gives each `Question` its state and press handler, so the rows keep no state of their own. A
 * report starts either from the button at the top, without a topic, or from below an open answer,
 * which passes that question's key as the `topicKey` route parameter.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { useHomeTourStore } from '#/features/feed/home-tour';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { ContentRulesLink } from '#/ui/ContentRulesLink';
import { Icon } from '#/ui/Icon';
import { goBackOr, useBackToFeed } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, spacing } from '#/ui/tokens';
import { SUPPORT_FAQS, type SupportQuestion } from './questions';

export function SupportHomeScreen() {
  const { t } = useTranslation('support');
  // One key instead of a flag per row, so at most one answer is open. With `create_page` open,
  // pressing `delete_account` replaces it; pressing `delete_account` again sets null and closes
  // them all.
  const [open, setOpen] = useState<SupportQuestion | null>(null);
  const backToFeed = useBackToFeed();
  // The request is in the store before the navigation begins, so the feed can find it on arrival.
  // `getState()` reads the store outside rendering, so this screen doesn't re-render when the tour
  // changes.
  const replayTour = () => {
    useHomeTourStore.getState().requestReplay();
    backToFeed();
  };
  return (
    <Screen title={t('home.title')} onBack={() => goBackOr('/(app)/(feed)')}>
      <Txt color="textSecondary">{t('home.intro')}</Txt>
      <Button
        icon="alert-circle-outline"
        title={t('home.reportButton')}
        onPress={() => router.push('/(app)/(support)/report')}
      />
      <Button
        kind="secondary"
        icon="map-outline"
        title={t('home.replayTour')}
        onPress={replayTour}
      />
      <ContentRulesLink />
      <Txt heading={2} size="lg" weight="semibold" style={styles.heading}>
        {t('home.faqTitle')}
      </Txt>
      {SUPPORT_FAQS.length === 0 && <Txt color="textSecondary">{t('home.faqEmpty')}</Txt>}
      {SUPPORT_FAQS.map((question) => (
        <Question
          key={question}
          question={question}
          isOpen={question === open}
          onPress={() => setOpen(question === open ? null : question)}
        />
      ))}
    </Screen>
  );
}

/**
 * The question's key picks both texts, `faq.<key>.question` and `faq.<key>.answer`, so a new
 * question needs the two of them. The answer is mounted only while open.
 */
function Question({
  question,
  isOpen,
  onPress,
}: {
  question: SupportQuestion;
  isOpen: boolean;
  onPress: () => void;
}) {
  const colors = useColors();
  const { t } = useTranslation('support');
  return (
    <Card style={styles.card}>
      <Tap aria-expanded={isOpen} onPress={onPress} style={styles.question}>
        <Txt weight="semibold" style={styles.fill}>
          {t(`faq.${question}.question`)}
        </Txt>
        <Icon
          name={isOpen ? 'chevron-up' : 'chevron-down'}
          size={iconSize.md}
          color={colors.textSecondary}
        />
      </Tap>
      {isOpen && (
        <View style={styles.answer}>
          <Txt size="sm" color="textSecondary">
            {t(`faq.${question}.answer`)}
          </Txt>
          <Button
            compact
            kind="ghost"
            title={t('home.reportButton')}
            onPress={() =>
              router.push({
                pathname: '/(app)/(support)/report',
                params: { topicKey: question },
              })
            }
          />
        </View>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  heading: { marginTop: spacing.sm },
  card: { gap: 0, paddingVertical: spacing.xs },
  question: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: minTouchTarget + spacing.xs,
    paddingVertical: spacing.sm,
  },
  fill: { flex: 1 },
  answer: { paddingTop: spacing.xs },
});
