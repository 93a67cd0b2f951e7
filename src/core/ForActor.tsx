import { Fragment, type ReactNode } from 'react';
import { type ActiveActor, actorKey, useActiveActor } from './actor';

/** Content of whoever acts: it is mounted anew when that changes, and absent until it is known. */
export function ForActor({ children }: { children: (actor: ActiveActor) => ReactNode }) {
  const actor = useActiveActor();
  return actor && <Fragment key={actorKey(actor)}>{children(actor)}</Fragment>;
}
