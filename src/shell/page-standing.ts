import type { ActiveIdentity } from '#/core/actor';

export interface PageRef {
  id: string;
  name: string;
}

interface Whereabouts {
  segments: readonly string[];
  /** The route's `id` parameter. */
  id?: string;
  active: ActiveIdentity;
}

export type Move =
  { kind: 'feed' } | { kind: 'page-suspended' | 'page-quota-hidden'; page: PageRef };

const startsWith = (segments: readonly string[], route: string) =>
  `${segments.join('/')}/`.startsWith(`${route}/`);

const isSwitch = (segments: readonly string[]) => startsWith(segments, '(app)/(me)/switch-profile');

/**
 * Where somebody has to go because of suspended Pages. `seen` holds the suspensions that they were
 * told of. Acting as a suspended Page leads back to its notice from everywhere.
 */
export function suspensionMove(
  suspended: PageRef[],
  seen: ReadonlySet<string>,
  { segments, active }: Whereabouts,
): Move | null {
  const onNotice = startsWith(segments, '(app)/(modals)/page-suspended');
  if (suspended.length === 0) return onNotice ? { kind: 'feed' } : null;
  if (onNotice || startsWith(segments, '(app)/(modals)/moderation') || isSwitch(segments)) {
    return null;
  }
  const own = suspended.find(({ id }) => active.type === 'PAGE' && active.pageId === id);
  const page = own ?? suspended.find(({ id }) => !seen.has(id));
  return page ? { kind: 'page-suspended', page } : null;
}

/** Where somebody has to go because the Page that they act as is beyond their plan's number. */
export function quotaMove(hidden: PageRef[], { segments, id, active }: Whereabouts): Move | null {
  const onNotice = startsWith(segments, '(app)/(modals)/page-quota-hidden');
  if (hidden.length === 0) return onNotice ? { kind: 'feed' } : null;
  // What was ordered before is still to be delivered.
  const isOpen =
    segments.length === 3 ||
    startsWith(segments, '(app)/page/[id]/reservations') ||
    startsWith(segments, '(app)/page/[id]/order');
  const onHiddenPage =
    isOpen && startsWith(segments, '(app)/page') && hidden.some((page) => page.id === id);
  // The notice leads to the plans, one of which would show the Page again.
  const onPlans = startsWith(segments, '(app)/(billing)');
  if (onNotice || onHiddenPage || onPlans || isSwitch(segments)) return null;
  const own = hidden.find((page) => active.type === 'PAGE' && active.pageId === page.id);
  return own ? { kind: 'page-quota-hidden', page: own } : null;
}
