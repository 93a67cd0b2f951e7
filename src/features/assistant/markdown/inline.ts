export interface InlineSpan {
  kind: 'text' | 'bold' | 'italic' | 'code';
  text: string;
}

// Bold, code, italic by asterisks, italic by underscores; at one place the first that fits counts.
// What is marked neither begins nor ends with a blank, save for code.
const MARKS =
  /\*\*((?!\s)[^*\n\r]*[^*\s])\*\*|`([^`\n\r]+)`|\*((?!\s)[^*\n\r]*[^*\s])\*|(?<![\p{L}\p{N}])_((?!\s)[^_\n\r]*[^_\s])_(?![\p{L}\p{N}])/gu;

/** The bold, italic and code pieces of a text that AI wrote; all else is plain, and nothing a link. */
export function parseInline(text: string): InlineSpan[] {
  const spans: InlineSpan[] = [];
  let end = 0;
  const addText = (to: number) => {
    if (to > end) spans.push({ kind: 'text', text: text.slice(end, to) });
  };
  for (const match of text.matchAll(MARKS)) {
    const [whole, bold, code, starred, underlined] = match;
    addText(match.index);
    if (bold) spans.push({ kind: 'bold', text: bold });
    else if (code) spans.push({ kind: 'code', text: code });
    else spans.push({ kind: 'italic', text: (starred ?? underlined)! });
    end = match.index + whole.length;
  }
  addText(text.length);
  return spans;
}
