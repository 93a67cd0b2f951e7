export interface InlineSpan {
  kind: 'text' | 'bold' | 'italic' | 'code';
  text: string;
}

// Bold, code, italic by asterisks, italic by underscores; at one place the first that fits counts.
// What is marked neither begins nor ends with a blank, save for code. Only newer browsers could also look at what
// stands before an underscore.
const MARKS =
  /\*\*((?!\s)[^*\n\r]*[^*\s])\*\*|`([^`\n\r]+)`|\*((?!\s)[^*\n\r]*[^*\s])\*|_((?!\s)[^_\n\r]*[^_\s])_(?![\p{L}\p{N}])/gu;

const ENDS_IN_WORD = /[\p{L}\p{N}]$/u;

/** The bold, italic and code pieces of a text that AI wrote; all else is plain, and nothing a link. */
export function parseInline(text: string): InlineSpan[] {
  const spans: InlineSpan[] = [];
  const marks = new RegExp(MARKS);
  let end = 0;
  const addText = (to: number) => {
    if (to > end) spans.push({ kind: 'text', text: text.slice(end, to) });
  };
  for (let match = marks.exec(text); match; match = marks.exec(text)) {
    const [whole, bold, code, starred, underlined] = match;
    if (underlined && ENDS_IN_WORD.test(text.slice(Math.max(0, match.index - 2), match.index))) {
      marks.lastIndex = match.index + 1;
      continue;
    }
    addText(match.index);
    if (bold) spans.push({ kind: 'bold', text: bold });
    else if (code) spans.push({ kind: 'code', text: code });
    else spans.push({ kind: 'italic', text: (starred ?? underlined)! });
    end = match.index + whole.length;
  }
  addText(text.length);
  return spans;
}
