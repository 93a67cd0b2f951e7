import { Fragment, type ReactNode } from 'react';
import { type ActiveActor, actorKey, useActiveActor } from './actor';

/** Renders its children for the acting identity, and mounts them anew when that changes. */
export function ForActor({ children }: { children: (actor: ActiveActor) => ReactNode }) {
  const actor = useActiveActor();
  return actor && <Fragment key={actorKey(actor)}>{children(actor)}</Fragment>;
}
