import type { ViewToken } from '@shopify/flash-list';
import { useEffect, useEffectEvent, useState } from 'react';
import type { ActiveActor } from '#/core/actor';
import { recordPostViews } from '#/features/posts/posts';
import type { FeedItem } from './feed';
import { createViewTracker } from './view-tracker';

// A short post counts as seen once most of it is visible, a tall one once it fills 40 % of the list.
const MEASURES = [{ itemVisiblePercentThreshold: 60 }, { viewAreaCoveragePercentThreshold: 40 }];

/** Has the backend count the posts that are seen. Returns what the list needs for that. */
export function useViewRecorder(actor: ActiveActor, items: FeedItem[]) {
  const [tracker] = useState(createViewTracker);
  const [pairs] = useState(() =>
    MEASURES.map((viewabilityConfig, measure) => ({
      viewabilityConfig: { ...viewabilityConfig, minimumViewTime: 0 },
      onViewableItemsChanged: ({ viewableItems }: { viewableItems: ViewToken<FeedItem>[] }) =>
        tracker.see(
          measure,
          viewableItems.flatMap(({ index }) => index ?? []),
        ),
    })),
  );
  const record = useEffectEvent(async () => {
    // A refresh puts other posts into rows that stay in view, of which the list says nothing.
    const seen = tracker.takeNew(items.map(({ post }) => post.id));
    if (seen.length > 0) await recordPostViews(seen, actor).catch(() => undefined);
  });
  useEffect(() => {
    const timer = setInterval(() => void record(), 1000);
    return () => clearInterval(timer);
  }, []);
  return pairs;
}
