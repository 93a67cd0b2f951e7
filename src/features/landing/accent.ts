export interface AccentSegment {
  text: string;
  accent: boolean;
}

/** Cuts a text into its plain words and those written *between asterisks*. */
export function splitAccent(text: string): AccentSegment[] {
  return text
    .split(/(\*[^*]+\*)/)
    .map((piece, index) =>
      index % 2 ? { text: piece.slice(1, -1), accent: true } : { text: piece, accent: false },
    )
    .filter((segment) => segment.text !== '');
}
