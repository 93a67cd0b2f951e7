/*
 * Renders an answer written in Markdown as native views. `parseMarkdown` turns the text into
 * blocks whose inline pieces are already parsed, and `Block` picks the view for each kind.
 * Paragraphs, list items and quotes all end in `Paragraph`, so their text looks and selects alike.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from '#/ui/Icon';
import { BulletItem, NumberedItem } from '#/ui/list-items';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { type MarkdownBlock, parseMarkdown } from './blocks';
import { InlineSpans } from './InlineMarkdownText';
import type { InlineSpan } from './inline';

/** A whole answer of the assistant. */
export function AssistantMarkdown({ content }: { content: string }) {
  // Blocks carry no id, so their place is the key; when text is added at the end, the earlier
  // blocks keep theirs.
  return (
    <View style={styles.blocks}>
      {parseMarkdown(content).map((block, index) => (
        <Block key={index} block={block} />
      ))}
    </View>
  );
}

/**
 * Takes parsed spans, not text: parsing again would read marks inside code as formatting.
 */
function Paragraph({ spans }: { spans: InlineSpan[] }) {
  return (
    <Txt selectable>
      <InlineSpans spans={spans} />
    </Txt>
  );
}

/**
 * There is no default case, so a new kind of block needs its own case here or the function returns
 * undefined for it.
 */
function Block({ block }: { block: MarkdownBlock }): ReactNode {
  const colors = useColors();
  switch (block.kind) {
    // Level 1 becomes heading 2 in large type; levels 2 and 3 both become heading 3 in medium
    // type.
    case 'heading':
      return (
        <Txt
          heading={block.level === 1 ? 2 : 3}
          size={block.level === 1 ? 'lg' : 'md'}
          weight="bold"
          style={styles.heading}
        >
          <InlineSpans spans={block.spans} />
        </Txt>
      );
    case 'paragraph':
      return <Paragraph spans={block.spans} />;
    case 'bullets':
      return (
        <View style={styles.items}>
          {block.items.map((spans, index) => (
            <BulletItem key={index}>
              <Paragraph spans={spans} />
            </BulletItem>
          ))}
        </View>
      );
    // Only the first number comes from the text: with a start of 3, three items show 3, 4 and 5.
    case 'numbered':
      return (
        <View style={styles.items}>
          {block.items.map((spans, index) => (
            <NumberedItem key={index} number={block.start + index}>
              <Paragraph spans={spans} />
            </NumberedItem>
          ))}
        </View>
      );
    case 'quote':
      return (
        <View
          style={[
            styles.quote,
            { backgroundColor: colors.primaryTint, borderLeftColor: colors.primary },
          ]}
        >
          <Icon name="bulb-outline" size={iconSize.md} color={colors.primary} />
          <View style={styles.fill}>
            <Paragraph spans={block.spans} />
          </View>
        </View>
      );
    case 'divider':
      return <View style={[styles.divider, { backgroundColor: colors.border }]} />;
  }
}

const styles = StyleSheet.create({
  blocks: { gap: spacing.sm },
  heading: { marginTop: spacing.xs },
  items: { gap: spacing.xs },
  quote: {
    flexDirection: 'row',
    gap: spacing.sm,
    padding: 10,
    borderLeftWidth: 3,
    borderRadius: radius.md,
  },
  fill: { flex: 1 },
  divider: { height: StyleSheet.hairlineWidth, marginVertical: spacing.xs },
});
