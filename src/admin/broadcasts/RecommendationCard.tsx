/*
 * Lets staff pick a Page and then its shop, one product or one post to recommend, and works out
 * the recommendation and its text from those picks. The hook keeps the picks in one state object
 * and derives the rest on each render; the card draws what the hook returns and calls its
 * functions back. Picks depend on each other downwards: a new Page drops type, item and text, a
 * new type drops item and text. The category, read once a Page is chosen, decides which types are
 * offered.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { pageHasShopFeatures } from '#/features/pages/page-categories';
import { FieldLabel } from '#/ui/FieldLabel';
import { Loaded } from '#/ui/Loaded';
import { Txt } from '#/ui/Txt';
import { ChoiceChips } from '../kit/ChoiceChips';
import { Section } from '../kit/Section';
import { type AdminSearchRow, searchAdminPagesForSubscription } from '../search/search';
import type { ProspectionType, Recommendation } from './broadcasts';
import { InlineSearch, SelectedChip } from './InlineSearch';
import { pageCategoryQuery, searchPagePosts, searchPageProducts } from './prospection';

interface Chosen {
  page?: AdminSearchRow;
  type: ProspectionType;
  item?: AdminSearchRow;
  /** Null for the text that goes with the type. */
  message: string | null;
}

/**
 * SHOP is only the first wish: the hook turns it into POST for a Page without shop features.
 */
const NOTHING: Chosen = { type: 'SHOP', message: null };

/** What of a Page is recommended, and in which words. */
export function useRecommendation() {
  const { t } = useTranslation('notifications');
  const [chosen, setChosen] = useState(NOTHING);
  const { page, item } = chosen;
  // Without a Page the query is disabled, so no request goes out for the fallback id.
  const category = useQuery({ ...pageCategoryQuery(page?.id ?? ''), enabled: !!page });
  const types: ProspectionType[] = pageHasShopFeatures(category.data)
    ? ['SHOP', 'PRODUCT', 'POST']
    : ['POST'];
  // The state keeps the type as it was chosen; the correction is made here on each render, so no
  // effect has to follow the category.
  const type = types.includes(chosen.type) ? chosen.type : 'POST';
  // Until it is known what the Page has, nothing of it can be recommended.
  const isKnown = page && category.data !== undefined;
  // A loaded category may be null, so only undefined means that it is not known yet. Until an item
  // is picked both ids are null, and `isSendable` then refuses a PRODUCT or POST.
  const recommendation: Recommendation | null = isKnown
    ? {
        type,
        pageId: page.id,
        productId: (type === 'PRODUCT' && item?.id) || null,
        postId: (type === 'POST' && item?.id) || null,
      }
    : null;
  return {
    ...{ page, item, type, types, category, recommendation },
    message: chosen.message ?? (isKnown ? t(`types.PROSPECTION_${type}`) : ''),
    // Without an argument it leads back to the Page search.
    choosePage: (chosenPage?: AdminSearchRow) => setChosen({ ...NOTHING, page: chosenPage }),
    // The item must go with its type, or a product's id would be passed on as `postId`.
    chooseType: (chosenType: ProspectionType) =>
      setChosen({ page, type: chosenType, message: null }),
    // The standard text depends on the type alone, so words already written can stay.
    chooseItem: (chosenItem?: AdminSearchRow) => setChosen({ ...chosen, item: chosenItem }),
    /** Unless it was changed since this was drawn. */
    clear: () => setChosen((now) => (now === chosen ? NOTHING : now)),
    // Even an emptied text counts as written, since only null brings the standard one back.
    write: (message: string) => setChosen({ ...chosen, message }),
  };
}

/**
 * Shows the Page search first, then the chosen Page with its types and, for a product or post, a
 * second search that gives way to a chip. The picks live with the caller of the hook, so they
 * outlast this card.
 */
export function RecommendationCard(props: ReturnType<typeof useRecommendation>) {
  const { page, item, type, types, category, choosePage, chooseType, chooseItem } = props;
  const { t } = useTranslation('admin', { keyPrefix: 'notificationBroadcast' });
  if (!page) {
    return (
      <Section title={t('prospectionForTitle')}>
        <InlineSearch
          search={searchAdminPagesForSubscription}
          placeholder={t('prospectionSourcePagePlaceholder')}
          emptyText={t('searchEmpty')}
          onSelect={choosePage}
        />
      </Section>
    );
  }
  // Picks the search and its texts below. That search is keyed by type, so that turning from
  // products to posts mounts a fresh one.
  const isProduct = type === 'PRODUCT';
  return (
    <Section title={t('prospectionForTitle')}>
      <SelectedChip
        label={t('prospectionSourcePageSelected', { name: page.title })}
        onClear={() => choosePage()}
      />
      <Loaded query={category}>
        {() => (
          <>
            <FieldLabel>{t('prospectionContentTypeLabel')}</FieldLabel>
            <ChoiceChips
              label={t('prospectionContentTypeLabel')}
              choices={types.map((key) => ({ key, label: t(`prospectionContentType.${key}`) }))}
              value={type}
              onChange={chooseType}
            />
            {type === 'SHOP' && (
              <Txt size="sm" color="textSecondary">
                {t('prospectionShopNote', { name: page.title })}
              </Txt>
            )}
            {type !== 'SHOP' && item && (
              <SelectedChip label={item.title} onClear={() => chooseItem()} />
            )}
            {type !== 'SHOP' && !item && (
              <InlineSearch
                key={type}
                search={(query) =>
                  (isProduct ? searchPageProducts : searchPagePosts)(page.id, query)
                }
                minLength={0}
                placeholder={t(
                  isProduct
                    ? 'prospectionSourceProductPlaceholder'
                    : 'prospectionSourcePostPlaceholder',
                )}
                emptyText={t(isProduct ? 'prospectionNoProduct' : 'prospectionNoPost')}
                onSelect={chooseItem}
              />
            )}
          </>
        )}
      </Loaded>
    </Section>
  );
}
