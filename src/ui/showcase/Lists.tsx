/*
 * Drives a `PagedList` with made-up pages, so that each state of an endless list can be called up
 * by a chip. The chosen kind is part of the query key, so each kind has its own cached pages.
 */
import { useInfiniteQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { View } from 'react-native';
import { ChipRow } from '../ChipRow';
import { ListRow } from '../ListRow';
import { PagedList } from '../PagedList';
import { PostSkeleton } from '../Skeleton';
import { spacing } from '../tokens';

type Kind = 'full' | 'loading' | 'empty' | 'failed' | 'broken' | 'sparse';

const PAGE = 20;
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

async function readPage(kind: Kind, page: number): Promise<string[]> {
  // The loading kind waits an hour, which keeps the first skeleton on screen.
  await wait(kind === 'loading' ? 3_600_000 : 400);
  // `broken` delivers page 0 and fails from page 1 on, to show an error below rows that are
  // already there.
  if (kind === 'failed' || (kind === 'broken' && page > 0)) throw new Error('Failed to fetch');
  if (kind === 'empty') return [];
  return Array.from({ length: PAGE }, (_, i) => `Produit ${page * PAGE + i + 1}`);
}

export function Lists() {
  const [kind, setKind] = useState<Kind>('full');
  const query = useInfiniteQuery({
    queryKey: ['showcase', kind],
    queryFn: ({ pageParam }) => readPage(kind, pageParam),
    initialPageParam: 0,
    // Pages count from 0, so the number loaded is the next index. It ends after ten pages, or at
    // once when an empty page comes.
    getNextPageParam: (last, pages) =>
      last.length === PAGE && pages.length < 10 ? pages.length : undefined,
    retry: false,
  });
  const pages = query.data?.pages ?? [];
  // Empties two pages of three after loading: pages 0 and 1 show nothing, page 2 gives "Produit
  // 41" to "Produit 60".
  const rows = pages.flatMap((page, i) => (kind === 'sparse' && i % 3 !== 2 ? [] : page));
  return (
    <>
      <View style={{ paddingHorizontal: spacing.md }}>
        <ChipRow<Kind>
          inset={spacing.md}
          label="État"
          active={kind}
          onChange={setKind}
          choices={[
            { key: 'full', label: 'Pleine' },
            { key: 'loading', label: 'En chargement' },
            { key: 'empty', label: 'Vide' },
            { key: 'failed', label: 'En échec' },
            { key: 'broken', label: 'Suite en échec' },
            { key: 'sparse', label: 'Pages vides' },
          ]}
        />
      </View>
      <PagedList
        query={query}
        items={rows}
        keyOf={(name) => name}
        loading={<PostSkeleton />}
        renderItem={(name) => (
          <ListRow title={name} subtitle="Maison Karité" avatar={{ name }} onPress={() => {}} />
        )}
      />
    </>
  );
}
