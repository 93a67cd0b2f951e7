import type { UseQueryResult } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';
import { Card } from '#/ui/Card';
import { Loaded, QueryError } from '#/ui/Loaded';
import { spacing } from '#/ui/tokens';

/** One kind of restriction. */
export const GateCard = ({ children }: { children: ReactNode }) => (
  <Card style={styles.card}>{children}</Card>
);

/** `Loaded`, in the words of this screen. */
export function GateSection<T>({
  query,
  children,
}: {
  query: UseQueryResult<T>;
  children: (data: T) => ReactNode;
}) {
  const { t } = useTranslation('admin');
  if (query.data === undefined && query.error) {
    return <QueryError query={query} message={t('accessGate.loadError')} />;
  }
  return <Loaded query={query}>{children}</Loaded>;
}

const styles = StyleSheet.create({ card: { gap: spacing.md } });
