import type { ViewToken } from '@shopify/flash-list';
import { useEffect, useState } from 'react';
import type { ActiveActor } from '#/core/actor';
import { recordPostView } from '../posts/posts';
import type { FeedItem } from './feed';
import { createViewTracker } from './view-tracker';

// A short post counts once most of it shows, a tall one once it fills much of the screen.
const MEASURES = [{ itemVisiblePercentThreshold: 60 }, { viewAreaCoveragePercentThreshold: 40 }];

/** Tells the backend which posts were seen. Answers what the list needs to report them. */
export function useViewRecorder(actor: ActiveActor) {
  const [tracker] = useState(createViewTracker);
  const [pairs] = useState(() =>
    MEASURES.map((viewabilityConfig, measure) => ({
      viewabilityConfig: { ...viewabilityConfig, minimumViewTime: 0 },
      onViewableItemsChanged: ({ viewableItems }: { viewableItems: ViewToken<FeedItem>[] }) =>
        tracker.see(
          measure,
          viewableItems.map(({ item }) => item.post.id),
        ),
    })),
  );
  useEffect(() => {
    const timer = setInterval(() => {
      for (const id of tracker.takeNew()) {
        recordPostView(id, 'FEED', actor).catch(() => undefined);
      }
    }, 1000);
    return () => clearInterval(timer);
  }, [actor, tracker]);
  return pairs;
}
