/*
 * Shows the common questions as a list in which a press on a row unfolds its answer. A single id
 * in state says which row is open, so two answers are never open together.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useFirstTexts } from '#/i18n/first-texts';
import { Icon } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize } from '#/ui/tokens';
import { type PlacedProps, Section } from './Section';

/**
 * Each id stands for a pair of texts: '2' reads q2 and a2. A new id needs both in every language.
 */
const QUESTIONS = ['1', '2', '3', '4'] as const;

export function QuestionsSection({ styles, onPlaced }: PlacedProps) {
  const { t } = useFirstTexts('auth', { keyPrefix: 'landing' });
  const { textSecondary } = useColors();
  // Null means that all are closed, as at first. With '2' open, pressing '3' stores '3' and so
  // closes '2'; pressing '2' again stores null.
  const [opened, setOpened] = useState<string | null>(null);
  return (
    <Section
      styles={styles}
      onPlaced={onPlaced}
      follows
      label={t('faqLabel')}
      title={t('faqTitle')}
    >
      <View style={styles.questions}>
        {QUESTIONS.map((id) => {
          const open = id === opened;
          return (
            <View key={id} style={[styles.question, open && styles.questionOpen]}>
              <Tap
                aria-label={t(`q${id}`)}
                aria-expanded={open}
                onPress={() => setOpened(open ? null : id)}
                style={styles.questionRow}
              >
                <Txt weight="semibold" style={styles.questionText}>
                  {t(`q${id}`)}
                </Txt>
                <Icon
                  name={open ? 'chevron-up' : 'chevron-down'}
                  size={iconSize.md}
                  color={textSecondary}
                />
              </Tap>
              {open && (
                <Txt color="textSecondary" style={styles.answer}>
                  {t(`a${id}`)}
                </Txt>
              )}
            </View>
          );
        })}
      </View>
    </Section>
  );
}
