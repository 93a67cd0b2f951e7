/** Which rows of the feed are in view, by any of several measures, and which posts were counted. */
export function createViewTracker() {
  const inView: number[][] = [];
  const counted = new Set<string>();
  return {
    see(measure: number, rows: number[]) {
      inView[measure] = rows;
    },
    /** The posts in view that were not returned before. `postIds` has the post of each row now. */
    takeNew(postIds: string[]): string[] {
      const seen = inView.flat().flatMap((row) => postIds[row] ?? []);
      const fresh = [...new Set(seen)].filter((id) => !counted.has(id));
      for (const id of fresh) counted.add(id);
      return fresh;
    },
  };
}
