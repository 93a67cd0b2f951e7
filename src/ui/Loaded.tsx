import type { UseQueryResult } from '@tanstack/react-query';
import { type ReactNode, useState } from 'react';
import { ErrorState, LoadingState } from './states';

type Failure = Pick<UseQueryResult<unknown>, 'error' | 'refetch' | 'isFetching'>;

/** A failed read with a retry: for screens that show something else than `Loaded` does. */
export function QueryError({ query, message }: { query: Failure; message?: string }) {
  return (
    <ErrorState
      error={query.error}
      message={message}
      onRetry={() => query.refetch()}
      retrying={query.isFetching}
    />
  );
}

interface Props<T> {
  query: Failure & { data: T | undefined };
  children: (data: T) => ReactNode;
}

/**
 * What was read, once it was: until then the loading state, or the failure with a retry.
 * A later reload that fails keeps what is shown.
 */
export function Loaded<T>({
  query,
  loading,
  failure,
  children,
}: Props<T> & {
  /** What to say of a failed read, in place of its reason. */
  failure?: string;
  /** In place of the spinner: skeletons in a `SkeletonArea`. */
  loading?: ReactNode;
}) {
  if (query.data !== undefined) return children(query.data);
  if (query.error) return <QueryError query={query} message={failure} />;
  return loading === undefined ? <LoadingState /> : loading;
}

/**
 * `Loaded` for a form. It opens with what is stored now: saving what was read earlier would undo the
 * changes of others. Once open it stays so, whatever becomes of later reloads.
 */
export function LoadedForm<T>({ query, children }: Props<T>) {
  const { data, error, isFetching, refetch } = query;
  const [isOpen, setOpen] = useState(false);
  if (!isOpen && data !== undefined && !isFetching && !error) setOpen(true);
  return (
    <Loaded query={{ data: isOpen ? data : undefined, error, isFetching, refetch }}>
      {children}
    </Loaded>
  );
}
