/*
 * Holds the choices made for a broadcast and builds the `Broadcast` from them on each render.
 * Recipients and kind share one settings object, text and channel lie beside it, and a
 * recommendation has its own state in `useRecommendation`. Changes of tab, scope or kind go
 * through `turnTo`, which also ends the repetition; the others leave it as it is.
 */
import { useState } from 'react';
import type { AdminSearchRow, TierFilter } from '../search/search';
import type {
  Broadcast,
  Channel,
  NotificationKind,
  ReminderCriterion,
  TargetScope,
  TargetTab,
} from './broadcasts';
import { useRecommendation } from './RecommendationCard';

interface Settings {
  tab: TargetTab;
  scope: TargetScope;
  filter: TierFilter;
  kind: NotificationKind;
  criterion: ReminderCriterion | null;
  target: AdminSearchRow | null;
}

const AT_FIRST: Settings = {
  ...{ tab: 'PAGES', scope: 'SINGLE', filter: 'ALL', kind: 'ADMIN_INFO' },
  ...{ criterion: null, target: null },
};

/** All that staff choose and write on the screen for messages to many. */
export function useBroadcast() {
  const [settings, setSettings] = useState(AT_FIRST);
  const { tab, scope, filter, kind, criterion, target } = settings;
  // Builds on the latest settings, so that two changes in one event add up.
  const change = (part: Partial<Settings>) => setSettings((now) => ({ ...now, ...part }));
  const [message, setMessage] = useState('');
  const [channel, setChannel] = useState<Channel>('APP');
  const [isRepeated, setRepeated] = useState(false);
  const [turn, setTurn] = useState(0);
  // Repetition ends here because `canRepeat` depends on the very choices that are changed.
  const turnTo = (part: Partial<Settings>) => {
    change(part);
    setRepeated(false);
    setTurn(turn + 1);
  };

  const recommended = useRecommendation();
  const isProspection = kind === 'PROSPECTION';
  // For PROSPECTION the written message and channel are only passed over, not erased: they are
  // back when another kind is chosen.
  const broadcast: Broadcast = {
    kind,
    audience: {
      targetTab: tab,
      targetScope: scope,
      reminderCriterion: criterion,
      targetId: target?.id ?? null,
      subscriptionFilter: filter,
    },
    message: isProspection ? recommended.message : message,
    channel: isProspection ? 'APP' : channel,
    recommendation: isProspection ? recommended.recommendation : null,
  };
  // `isAddressed` asks for less here than the function of that name in `broadcasts.ts`: it is true
  // for PROSPECTION without a target and does not look at the criterion.
  return {
    ...settings,
    isProspection,
    recommended,
    broadcast,
    /** Whoever turns to other recipients or another kind begins anew: with it go questions, errors and successes. */
    turn,
    isAddressed: isProspection || scope === 'ALL_MATCHING' || target !== null,
    isToItself: isProspection && !!target && target.id === recommended.page?.id,
    canRepeat: isProspection || (scope === 'ALL_MATCHING' && tab === 'PAGES'),
    isRepeated,
    setRepeated,
    // Target and criterion belong to one tab: an id means a Page or an account, and each tab has
    // its own list of criteria.
    chooseTab: (key: TargetTab) => turnTo({ tab: key, target: null, criterion: null }),
    // One chosen recipient is not to be narrowed by plan, so SINGLE puts the filter back to ALL.
    chooseScope: (key: TargetScope) =>
      turnTo({ scope: key, target: null, filter: key === 'SINGLE' ? 'ALL' : filter }),
    chooseKind: (key: NotificationKind) =>
      turnTo({ kind: key, criterion: key === 'ADMIN_REMINDER' ? criterion : null }),
    chooseFilter: (key: TierFilter) => change({ filter: key }),
    chooseCriterion: (code: ReminderCriterion) => change({ criterion: code }),
    // Picking someone begins a new turn, taking the pick back does not.
    chooseTarget: (row: AdminSearchRow | null) => {
      change({ target: row });
      if (row) setTurn(turn + 1);
    },
    write: isProspection ? recommended.write : setMessage,
    setChannel,
    // The text is kept for a repeated message, and a recommendation's words, which lie in
    // `useRecommendation`, are not touched.
    sent: () => {
      if (!isRepeated && !isProspection) setMessage('');
    },
    /** Whatever was changed while the automation was saved belongs to the next message. */
    automated: () => {
      // Compared by identity: each change makes a new object, so the same one means that nothing
      // was changed since this render. Tab, scope, filter and kind stay for the next message.
      setSettings((now) => (now === settings ? { ...now, target: null, criterion: null } : now));
      if (isProspection) recommended.clear();
      else setMessage((now) => (now === message ? '' : now));
    },
  };
}

export type BroadcastForm = ReturnType<typeof useBroadcast>;
