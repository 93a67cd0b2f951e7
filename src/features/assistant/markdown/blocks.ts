/*
 * Reads simple Markdown line by line into a flat list of blocks. Lines of a paragraph or quote
 * collect in `open` until something ends them, while list items go straight into the last block.
 */
import { cutText } from '#/core/text-length';
import { type InlineSpan, parseInline } from './inline';

type Spans = InlineSpan[];

export type MarkdownBlock =
  | { kind: 'heading'; level: number; spans: Spans }
  | { kind: 'paragraph' | 'quote'; spans: Spans }
  | { kind: 'bullets'; items: Spans[] }
  /** `start` is the first item's number; the others count on. */
  | { kind: 'numbered'; start: number; items: Spans[] }
  | { kind: 'divider' };

const MAX_LENGTH = 8000;

const DIVIDER = /^\s*(?:-{3,}|\*{3,}|_{3,})$/;
const HEADING = /^\s*(#{1,3})\s+(\S.*)$/;
const QUOTE = /^\s*>\s?(.*)$/;
/**
 * The blank after the mark is required, so a line that starts with "**bold**" stays a paragraph.
 */
const BULLET = /^\s*[-*•]\s+(\S.*)$/;
const NUMBERED = /^\s*(\d{1,3})[.)]\s+(\S.*)$/;

/** The blocks of an answer that AI wrote; whatever they don't cover is plain text. */
export function parseMarkdown(text: string): MarkdownBlock[] {
  const blocks: MarkdownBlock[] = [];
  // The lines of the paragraph or quote that has not ended yet.
  let open: { kind: 'paragraph' | 'quote'; lines: string[] } | null = null;
  // Joining before parsing lets a bold piece run over a line break.
  const end = () => {
    if (open) blocks.push({ kind: open.kind, spans: parseInline(open.lines.join(' ')) });
    open = null;
  };
  const addLine = (kind: 'paragraph' | 'quote', line: string) => {
    if (open?.kind !== kind) end();
    open ??= { kind, lines: [] };
    open.lines.push(line);
  };
  // `start` counts only for a new list: "3. a" then "7) b" is one list from 3. A blank line
  // between items doesn't split it, as it adds no block.
  const addItem = (kind: 'bullets' | 'numbered', item: string, start = 1) => {
    end();
    const last = blocks.at(-1);
    const spans = parseInline(item);
    if (last?.kind === kind) last.items.push(spans);
    else
      blocks.push(kind === 'bullets' ? { kind, items: [spans] } : { kind, start, items: [spans] });
  };

  for (const raw of cutText(text, MAX_LENGTH).split(/\r\n|\r|\n/)) {
    const line = raw.trimEnd();
    const heading = HEADING.exec(line);
    const quote = QUOTE.exec(line);
    const bullet = BULLET.exec(line);
    const numbered = NUMBERED.exec(line);
    if (line === '') end();
    else if (DIVIDER.test(line)) {
      end();
      blocks.push({ kind: 'divider' });
    } else if (heading) {
      end();
      const [, marks = '', title = ''] = heading;
      blocks.push({ kind: 'heading', level: marks.length, spans: parseInline(title) });
    } else if (quote) addLine('quote', quote[1]!.trim());
    else if (bullet) addItem('bullets', bullet[1]!);
    else if (numbered) addItem('numbered', numbered[2]!, Number(numbered[1]));
    else {
      // The cast is needed because TypeScript doesn't see that the helpers assign `open`.
      if (open && (open as { kind: string }).kind === 'quote') end();
      const list = blocks.at(-1);
      // An indented line continues the last item, even after a blank line.
      if (!open && /^\s{2}/.test(line) && list && 'items' in list) {
        list.items.at(-1)!.push({ kind: 'text', text: ' ' }, ...parseInline(line.trim()));
      } else addLine('paragraph', line.trim());
    }
  }
  // Without this, a paragraph or quote on the last line would be lost.
  end();
  return blocks;
}
