import { keepMarks } from '#/ui/fold-text';
import { Txt, type TxtProps } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { radius } from '#/ui/tokens';
import { type InlineSpan, parseInline } from './inline';

/** A paragraph that AI wrote, with its bold, italic and code pieces. */
export function InlineMarkdownText({
  text,
  prefix,
  selectable = true,
  ...look
}: Omit<TxtProps, 'children'> & {
  text: string;
  /** Shown first and in bold, with whatever separates it from the text. */
  prefix?: string;
}) {
  return (
    <Txt selectable={selectable} {...look}>
      {prefix && (
        <Txt size={look.size} weight="bold">
          {prefix}
        </Txt>
      )}
      <InlineSpans spans={parseInline(text)} size={look.size} />
    </Txt>
  );
}

/** The pieces alone, to stand inside a text. */
export function InlineSpans({ spans, size }: { spans: InlineSpan[]; size?: TxtProps['size'] }) {
  const colors = useColors();
  return spans.map(({ kind, text }, index) => {
    if (kind === 'text') return keepMarks(text);
    if (kind === 'bold') {
      return (
        <Txt key={index} size={size} weight="bold">
          {text}
        </Txt>
      );
    }
    if (kind === 'italic') {
      return (
        <Txt key={index} size={size} style={{ fontStyle: 'italic' }}>
          {text}
        </Txt>
      );
    }
    return (
      <Txt
        key={index}
        size="sm"
        weight="semibold"
        color="primary"
        style={{ backgroundColor: colors.primaryTint, borderRadius: radius.sm }}
      >
        {/* Blanks at which no line breaks. */}
        {`\u00A0${text}\u00A0`}
      </Txt>
    );
  });
}
