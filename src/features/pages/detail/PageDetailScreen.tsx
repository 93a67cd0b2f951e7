/*
 * Resolves the route parameter to a Page and shows it, or says that there is none. A handle is
 * first looked up and redirected to the route of its id, so the Page itself is read and drawn by
 * id only. In both lookups null means not found, while undefined means still loading or failed.
 */
import { useQuery } from '@tanstack/react-query';
import { Redirect, useIsFocused, useLocalSearchParams } from 'expo-router';
import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import type { ActiveActor } from '#/core/actor';
import { pageRoute } from '#/core/author-route';
import { ForActor } from '#/core/ForActor';
import { isId } from '#/core/ids';
import { reportProbe } from '#/core/security-probe';
import { ProfileSkeleton } from '#/features/profiles/components/ProfileSkeleton';
import { Button } from '#/ui/Button';
import { Loaded } from '#/ui/Loaded';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { pageIdQuery, pageQuery } from '../page';
import { leavePage, PageDetail } from './PageDetail';

/** A Page, by its id or its handle. */
export function PageDetailScreen() {
  const { id = '' } = useLocalSearchParams<{ id: string }>();
  if (!isId(id)) return <PageOfHandle handle={id} />;
  // The key remounts everything below for another id, so state such as the blocked notice in
  // PageDetail does not carry over.
  return <ForActor key={id}>{(actor) => <PageOfId pageId={id} actor={actor} />}</ForActor>;
}

function PageOfHandle({ handle }: { handle: string }) {
  const query = useQuery(pageIdQuery(handle));
  if (query.data) {
    // A redirect replaces the current route, so going back does not land on the handle again.
    return <Redirect href={pageRoute(query.data)} />;
  }
  if (query.data === null) return <PageNotFound />;
  // Data and null are dealt with above, so Loaded has only waiting and failure to show and its
  // child draws nothing.
  return (
    <Screen onBack={leavePage}>
      <Loaded query={query}>{() => null}</Loaded>
    </Screen>
  );
}

function PageOfId({ pageId, actor }: { pageId: string; actor: ActiveActor }) {
  const query = useQuery({ ...pageQuery(pageId), subscribed: useIsFocused() });
  const isMissing = query.data === null;
  // Reported from an effect, not while rendering, so redraws do not repeat it for the same id.
  useEffect(() => {
    if (isMissing) reportProbe('page', pageId);
  }, [isMissing, pageId]);
  // Checked first, so a Page already read stays on screen when a later refetch fails.
  if (query.data) return <PageDetail page={query.data} actor={actor} />;
  if (isMissing) return <PageNotFound />;
  if (query.isPending) return <ProfileSkeleton onBack={leavePage} onRefresh={query.refetch} />;
  return (
    <Screen onBack={leavePage}>
      <Loaded query={query}>{() => null}</Loaded>
    </Screen>
  );
}

function PageNotFound() {
  const { t } = useTranslation(['pages', 'common']);
  return (
    <Screen>
      <EmptyState icon="storefront-outline" heading={1} title={t('publicPage.notFound')}>
        <Button kind="ghost" title={t('common:back')} onPress={leavePage} />
      </EmptyState>
    </Screen>
  );
}
