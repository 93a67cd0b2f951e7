import type { UseQueryResult } from '@tanstack/react-query';
import { type ReactNode, useLayoutEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { takeOverFirstScreen } from '#/platform/landing';
import { QueryError } from '#/ui/Loaded';
import { Screen } from '#/ui/Screen';
import { Txt } from '#/ui/Txt';

/**
 * The frame of what visitors without an account see. Its parts all come with the start page, so that a
 * shared link opens fast: see `route-files.web.ts`.
 */
export function VisitorScreen<T>({
  query,
  loading,
  notFound,
  children,
}: {
  query: UseQueryResult<T | null>;
  loading: string;
  notFound: string;
  children: (data: T) => ReactNode;
}) {
  const isSettled = !query.isPending;
  useLayoutEffect(() => {
    if (isSettled) takeOverFirstScreen();
  }, [isSettled]);
  if (query.data) return <Screen>{children(query.data)}</Screen>;
  return (
    <Screen>
      {query.data === undefined && query.error ? (
        <QueryError query={query} />
      ) : (
        <View style={styles.middle}>
          <Txt color="textSecondary" center>
            {query.data === null ? notFound : loading}
          </Txt>
        </View>
      )}
    </Screen>
  );
}

const styles = StyleSheet.create({ middle: { flexGrow: 1, justifyContent: 'center' } });
