/** What the page itself has asked for a visitor, while the app was still loading. */
export interface EarlyAnswer {
  procedure: string;
  value: string;
  rows: Promise<unknown[]>;
}

/** That answer, once; undefined when nothing was asked, something else was, or it failed. */
export async function takeEarlyAnswer(procedure: string, value: string) {
  const page = globalThis as { earlyAnswer?: EarlyAnswer };
  const early = page.earlyAnswer;
  page.earlyAnswer = undefined;
  if (early?.procedure !== procedure || early.value !== value) return undefined;
  return early.rows.catch(() => undefined);
}
