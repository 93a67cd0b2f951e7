/** Which posts are in view by any of several measures, and which of them were told already. */
export function createViewTracker() {
  const inView: string[][] = [];
  const told = new Set<string>();
  return {
    see(measure: number, postIds: string[]) {
      inView[measure] = postIds;
    },
    /** The posts in view that were not answered before. */
    takeNew(): string[] {
      const fresh = [...new Set(inView.flat())].filter((id) => !told.has(id));
      for (const id of fresh) told.add(id);
      return fresh;
    },
  };
}
