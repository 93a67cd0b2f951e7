/*
 * Checks where somebody is sent because of suspended Pages, and because of Pages beyond their
 * plan. Each case hands a pure function a list of Pages and a made-up whereabouts, then compares
 * the move that comes back; null means that they stay where they are.
 */
import { expect, test } from 'vitest';
import { quotaMove, suspensionMove } from './page-standing';

const nia = { id: 'nia', name: 'Nia' };
const awa = { id: 'awa', name: 'Awa' };
const profile = { type: 'PROFILE' } as const;
const asNia = { type: 'PAGE', pageId: 'nia', pageName: 'Nia', pageAvatarUrl: null } as const;
/**
 * The route keeps its placeholders, such as `[id]`, so `id` alone tells which Page a screen shows.
 */
const at = (route: string, active: typeof profile | typeof asNia = profile, id?: string) => ({
  segments: route.split('/'),
  active,
  id,
});
const feed = '(app)/(feed)';
const switching = '(app)/(me)/switch-profile';
const decision = '(app)/(modals)/moderation/decision/[id]';

test('a suspension is told once, and from everywhere to whoever acts as that Page', () => {
  const notice = (page: typeof nia) => ({ kind: 'page-suspended', page });
  const onNotice = at('(app)/(modals)/page-suspended');
  expect(suspensionMove([nia, awa], new Set(), at(feed))).toEqual(notice(nia));
  expect(suspensionMove([nia, awa], new Set(['nia']), at(feed))).toEqual(notice(awa));
  expect(suspensionMove([nia], new Set(['nia']), at(feed))).toBeNull();
  // Acting as Nia outweighs both the list's order, where Awa comes first, and a notice that was
  // already seen.
  expect(suspensionMove([awa, nia], new Set(['nia']), at(feed, asNia))).toEqual(notice(nia));
  for (const exempt of [switching, decision]) {
    expect(suspensionMove([nia], new Set(), at(exempt, asNia))).toBeNull();
  }
  expect(suspensionMove([nia], new Set(['nia']), onNotice)).toBeNull();
  expect(suspensionMove([], new Set(), onNotice)).toEqual({ kind: 'feed' });
  expect(suspensionMove([], new Set(), at(feed))).toBeNull();
});

test('a Page beyond the plan only bothers whoever acts as it', () => {
  const notice = { kind: 'page-quota-hidden', page: nia };
  expect(quotaMove([awa, nia], at(feed, asNia))).toEqual(notice);
  expect(quotaMove([nia], at(feed))).toBeNull();
  expect(quotaMove([nia], at('(app)/page/[id]', asNia, 'nia'))).toBeNull();
  expect(quotaMove([nia], at('(app)/page/[id]/reservations', asNia, 'nia'))).toBeNull();
  expect(quotaMove([nia], at('(app)/(billing)/plans', asNia))).toBeNull();
  // Four segments, and neither reservations nor an order: this screen isn't exempt, though its id
  // is the hidden Page's.
  expect(quotaMove([nia], at('(app)/page/[id]/manage', asNia, 'nia'))).toEqual(notice);
  expect(quotaMove([nia], at('(app)/page/[id]', asNia, 'other'))).toEqual(notice);
  expect(quotaMove([], at('(app)/(modals)/page-quota-hidden'))).toEqual({ kind: 'feed' });
});
