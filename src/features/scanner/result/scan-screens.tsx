/*
 * Puts a scan report into its screen, either for a person's own scan or for one opened by a share
 * code, and leaves the report itself to the function passed as `children`. The outer components
 * settle whether there is a result: the own one follows its query, the shared one reads the opened
 * result and redirects without it. The inner ones load the photos and hand the report function the
 * result with the assistant's button, and for an own scan the share card. They are keyed by the
 * result's id, so another result mounts afresh instead of inheriting state.
 */
import { type UseQueryResult, useQuery } from '@tanstack/react-query';
import { Redirect } from 'expo-router';
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { actorPageId, useActiveActor } from '#/core/actor';
import { AssistantAskButton } from '#/features/assistant/components/AssistantAskButton';
import { Loaded } from '#/ui/Loaded';
import { Screen } from '#/ui/Screen';
import { ErrorState } from '#/ui/states';
import { scanPhotosQuery } from '../history/scan-history';
import type { ScanAction } from '../requests';
import { type SharedScanResult, sharedPhotosQuery, useSharedScan } from '../shared-scan';
import { leaveResult, ScanResultScreen } from './ScanResultScreen';
import { ScanShareCard } from './ScanShareCard';

/**
 * The least that a scan needs to be shown here. The generic `Scan` keeps the caller's fuller type,
 * so `children` still sees the fields of its own kind.
 */
interface OwnScan {
  id: string;
  decision: string;
  /** Their paths. */
  photos: string[];
}

interface OwnScanProps<Scan> {
  action: ScanAction;
  title: string;
  /** Stands above the way to the assistant. */
  askTitle: string;
  /** The report, with the way to the assistant and the card that shares the scan. */
  children: (scan: Scan, assistant: ReactNode, share: ReactNode) => ReactNode;
}

/** One's own scan of a product or of the skin. */
export function OwnScanScreen<Scan extends OwnScan>({
  query,
  ...result
}: OwnScanProps<Scan> & { query: UseQueryResult<Scan | null> }) {
  const { t } = useTranslation('common');
  // Data comes before the query's other states, so a loaded report stays up when a later refetch
  // fails. Below, the one successful outcome left is null, which the child turns into the generic
  // error.
  if (query.data) return <OwnResult key={query.data.id} scan={query.data} {...result} />;
  return (
    <Screen title={result.title} onBack={() => leaveResult()}>
      <Loaded query={query}>{() => <ErrorState message={t('error.generic')} />}</Loaded>
    </Screen>
  );
}

/**
 * The third argument to `children` is false instead of a card when the decision is 'INSUFFICIENT',
 * so such a scan offers no sharing here.
 */
function OwnResult<Scan extends OwnScan>({
  scan,
  action,
  title,
  askTitle,
  children,
}: OwnScanProps<Scan> & { scan: Scan }) {
  const pageId = actorPageId(useActiveActor());
  // Empty until the addresses arrive. A path without an address is dropped by `?? []`: with paths
  // a and b and an address for a alone, one photo is shown.
  const { data: urls = {} } = useQuery(scanPhotosQuery(scan.photos));
  return (
    <ScanResultScreen
      action={action}
      scanId={scan.id}
      title={title}
      photos={scan.photos.flatMap((path) => urls[path] ?? [])}
    >
      {children(
        scan,
        <AssistantAskButton
          contextKind={action}
          contextId={scan.id}
          pageId={pageId}
          title={askTitle}
        />,
        scan.decision !== 'INSUFFICIENT' && <ScanShareCard action={action} scanId={scan.id} />,
      )}
    </ScanResultScreen>
  );
}

interface SharedScanProps {
  action: ScanAction;
  title: string;
  /** The report, with the way to the assistant where its owner allows that. */
  children: (shared: SharedScanResult, assistant: ReactNode) => ReactNode;
}

/** A scan of somebody else's that was opened by its code. */
export function SharedScanScreen(props: SharedScanProps) {
  // Null covers three cases: nothing was opened, the result is of the other kind, or access has
  // run out.
  const shared = useSharedScan(props.action);
  return shared ? (
    <SharedResult key={shared.shareId} shared={shared} {...props} />
  ) : (
    <Redirect href="/(app)/(scanner)/hub" />
  );
}

function SharedResult({
  shared,
  action,
  title,
  children,
}: SharedScanProps & { shared: SharedScanResult }) {
  // Without included photos the query does not run, so no try of the code is spent, and the screen
  // gets null. An empty list means that photos were included but none have come.
  const { data: photos = [] } = useQuery({
    ...sharedPhotosQuery(shared),
    enabled: shared.photosIncluded,
  });
  return (
    <ScanResultScreen
      action={action}
      shared={shared}
      title={title}
      photos={shared.photosIncluded ? photos : null}
    >
      {children(
        shared,
        shared.aiChatAllowed && (
          <AssistantAskButton
            contextKind="SHARE"
            contextId={shared.shareId}
            pageId={shared.viewerPageId}
          />
        ),
      )}
    </ScanResultScreen>
  );
}
