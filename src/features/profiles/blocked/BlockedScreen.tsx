import { useInfiniteQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';
import type { ActiveActor } from '#/core/actor';
import { ForActor } from '#/core/ForActor';
import { Button } from '#/ui/Button';
import { goBackOr } from '#/ui/navigation';
import { PagedList } from '#/ui/PagedList';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { useRowActions } from '#/ui/use-row-actions';
import { AuthorRow } from '../components/AuthorRow';
import { blocksQuery, unblock } from './blocks';

export function BlockedScreen() {
  const { t } = useTranslation('pages');
  return (
    <Screen
      title={t('blockedAccounts.title')}
      onBack={() => goBackOr('/(app)/(me)/settings/privacy')}
      scrollable={false}
    >
      <ForActor>{(actor) => <BlockedList actor={actor} />}</ForActor>
    </Screen>
  );
}

function BlockedList({ actor }: { actor: ActiveActor }) {
  const { t } = useTranslation('pages');
  const query = useInfiniteQuery(blocksQuery(actor));
  const release = useRowActions();
  return (
    <PagedList
      query={query}
      items={query.data?.pages.flat() ?? []}
      keyOf={(block) => block.id}
      renderItem={(block) => (
        <AuthorRow
          of={block.ref}
          author={block.blocked}
          action={
            <Button
              compact
              kind="secondary"
              title={t('blockedAccounts.unblockButton')}
              removesRow
              busy={release.isBusy(block.id)}
              onPress={() => release.run(block.id, () => unblock(actor, block))}
              style={styles.button}
            />
          }
        />
      )}
      empty={<EmptyState icon="ban-outline" title={t('blockedAccounts.empty')} />}
    />
  );
}

const styles = StyleSheet.create({ button: { alignSelf: 'center' } });
