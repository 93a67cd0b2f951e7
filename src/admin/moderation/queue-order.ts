export interface Queued {
  id: string;
  priority: number;
  created_at: string;
}

/** In the queue the urgent ones come first, and the newest of those. */
const isBehind = (one: Queued, other: Queued) =>
  one.priority === other.priority
    ? one.created_at < other.created_at
    : one.priority < other.priority;

/** The open case that follows this one, which may have left the queue; from the end on to its beginning. */
export const nextCase = <Case extends Queued>(queue: readonly Case[], done: Queued) => {
  const others = queue.filter(({ id }) => id !== done.id);
  return others.find((other) => isBehind(other, done)) ?? others[0];
};
