/*
 * Renders a button that pushes the assistant's chat route with the scan or share it is about as
 * route parameters. A title changes three things: the button's visible label, its spoken label,
 * which then starts with the title, and the card around it.
 */
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { Icon } from '#/ui/Icon';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';

/** Opens the assistant on the result of a scan. With a title it stands in a card of its own. */
export function AssistantAskButton({
  contextKind,
  contextId,
  pageId,
  title,
}: {
  contextKind: 'PRODUCT_AUTHENTICITY' | 'SKIN_ANALYSIS' | 'SHARE';
  contextId: string;
  /** The Page that asks. */
  pageId?: string | null;
  title?: string;
}) {
  const colors = useColors();
  const { t } = useTranslation('scanner');
  // Counts only without a title; with one, the label is the general invitation to chat.
  const untitled = contextKind === 'SHARE' ? 'assistant.askAboutShared' : 'assistant.askAboutScan';
  const label = t(title ? 'assistant.clickToChat' : untitled);
  // A null or missing `pageId` spreads to nothing, so the route gets no such parameter instead of
  // an empty one.
  const params = { contextKind, contextId, ...(pageId && { pageId }) };
  const button = (
    <Button
      kind="secondary"
      icon="chatbubbles-outline"
      title={label}
      aria-label={title ? `${title} — ${label}` : label}
      onPress={() => router.push({ pathname: '/(app)/(scanner)/assistant/chat', params })}
      style={{ backgroundColor: colors.primaryTint, borderColor: colors.primary }}
    />
  );
  // Both forms share the same button, so its route and colours can't differ between them.
  if (!title) return button;
  return (
    <Card>
      <View style={styles.title}>
        <Icon name="sparkles-outline" size={iconSize.md} color={colors.primary} />
        <Txt weight="semibold" style={styles.fill}>
          {title}
        </Txt>
      </View>
      {button}
    </Card>
  );
}

const styles = StyleSheet.create({
  title: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  fill: { flex: 1 },
});
