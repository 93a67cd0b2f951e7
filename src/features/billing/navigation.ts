import type { Href } from 'expo-router';
import { goBackOr } from '#/ui/navigation';
import type { Subject } from './subject';

/** Back; where nothing is behind, to what the plan belongs to. */
export const leaveBilling = ({ pageId }: Pick<Subject, 'pageId'>) =>
  goBackOr(
    pageId
      ? { pathname: '/(app)/page/[id]/manage', params: { id: pageId } }
      : '/(app)/(me)/settings',
  );

export const subscriptionRoute = ({ pageId }: Pick<Subject, 'pageId'>): Href => ({
  pathname: '/(app)/(billing)/subscription',
  params: pageId ? { pageId } : {},
});
