import { useInfiniteQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import type { ActiveActor } from '#/core/actor';
import { authorRoute } from '#/core/author-route';
import { ForActor } from '#/core/ForActor';
import { Button } from '#/ui/Button';
import { ListRow } from '#/ui/ListRow';
import { goBackOr } from '#/ui/navigation';
import { PagedList } from '#/ui/PagedList';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { useAction } from '#/ui/useAction';
import { type Block, blocksQuery, unblock } from './blocks';

export function BlockedScreen() {
  const { t } = useTranslation('pages');
  return (
    <Screen
      title={t('blockedAccounts.title')}
      onBack={() => goBackOr('/(app)/(me)/profile')}
      scrollable={false}
    >
      <ForActor>{(actor) => <BlockedList actor={actor} />}</ForActor>
    </Screen>
  );
}

function BlockedList({ actor }: { actor: ActiveActor }) {
  const { t } = useTranslation('pages');
  const query = useInfiniteQuery(blocksQuery(actor));
  return (
    <PagedList
      query={query}
      items={query.data?.pages.flat() ?? []}
      keyOf={(block) => block.id}
      renderItem={(block) => <BlockedRow actor={actor} block={block} />}
      empty={<EmptyState icon="ban-outline" title={t('blockedAccounts.empty')} />}
    />
  );
}

function BlockedRow({ actor, block }: { actor: ActiveActor; block: Block }) {
  const { t } = useTranslation('pages');
  const { blocked, ref } = block;
  const name = blocked?.name ?? t('blockedAccounts.fallbackName');
  const route = authorRoute(ref);
  return (
    <ListRow
      title={name}
      subtitle={`@${blocked?.handle ?? ''}`}
      avatar={{
        name,
        uri: blocked?.avatarUrl,
        seed: ref.authorPageId ?? ref.authorAccountId ?? '',
      }}
      onPress={route ? () => router.push(route) : undefined}
      // With a key, because the list uses the row again for another block.
      action={<UnblockButton key={block.id} actor={actor} block={block} />}
    />
  );
}

function UnblockButton({ actor, block }: { actor: ActiveActor; block: Block }) {
  const { t } = useTranslation('pages');
  const { run, busy } = useAction(() => unblock(actor, block), { toast: true });
  return (
    <Button
      compact
      kind="secondary"
      title={t('blockedAccounts.unblockButton')}
      busy={busy}
      onPress={() => run()}
    />
  );
}
