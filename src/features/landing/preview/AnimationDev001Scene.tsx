/*
 * Plays a short scene: a query is typed, results come in one by one, the shop is tapped and its
 * product takes over, ending with a press on the order button. The movements are tracks set out on
 * one timeline, given to Actors inside a Stage. The typed text runs apart from the tracks, through
 * useTypedText, so it gets the same period and loop as the Stage to stay in step.
 */
import { StyleSheet, View } from 'react-native';
import { useFirstTexts } from '#/i18n/first-texts';
import { PremiumBadge } from '#/ui/badges';
import { CachedImage } from '#/ui/CachedImage';
import { Icon } from '#/ui/Icon';
import { resolveStoredImageUrl } from '#/ui/media/stored-media';
import { useColors } from '#/ui/theme';
import { radius, spacing } from '#/ui/tokens';
import { MiniResultRow, MiniRowIcon, MiniRowPhoto, MiniText, previewFontScale } from './mini';
import { pictures } from './pictures';
import { Actor, Stage } from './Stage';
import { move, track } from './track';
import { useTypedText } from './use-typed-text';

/**
 * In the same unit as the times in the tracks. The last move starts at 8800 and takes 400, so it
 * ends exactly here; a later move needs a longer period.
 */
export const SEARCH_TO_SHOP_PERIOD = 9200;

const CURSOR = '|';

/**
 * The search fades out from 4300 to 4700 and the product fades in from 4500 to 4900, so the two
 * cross for 200 and the stage is not left bare between them.
 */
const search = track(1, move(4300, 400, 0));
const results = track(0, move(1300, 300, 1));
/**
 * Each row starts 150 after the one before: the third at 1600, the sixth at 2050, fully shown by
 * 2350. The scene picks them by index, so there must be one for each result row.
 */
const rows = [0, 1, 2, 3, 4, 5].map((row) => track(0, move(1300 + row * 150, 300, 1)));
/**
 * A tap, shown as a slight shrink and return. It is over at 4100, before the search starts to fade
 * at 4300.
 */
const shopTap = track(1, move(3800, 150, 0.97), move(3950, 150, 1));
const product = track(0, move(4500, 400, 1), move(8800, 400, 0));
/**
 * The buttons wait until the product is fully in at 4900, and are themselves complete at 5400,
 * well before the order button swells at 6100.
 */
const buttons = track(0, move(5100, 300, 1));
const orderTap = track(1, move(6100, 200, 1.06), move(6300, 200, 1));

interface SearchToShopProps {
  active: boolean;
  loop?: boolean;
  /** The Page that the search finds, in place of the sample shop. */
  pageName?: string;
  pageAvatarUrl?: string | null;
}

/** A search that leads to a shop and its product. */
export function AnimationDev001Scene({ active, ...scene }: SearchToShopProps) {
  // While inactive nothing is mounted, so becoming active again begins with a fresh Scene and not
  // where the last one stopped.
  const { t } = useFirstTexts('preview');
  const query = t('searchToShop.searchQuery');
  // The play starts over when the language, and with it the query, changes.
  return active ? <Scene key={query} query={query} {...scene} /> : null;
}

function Scene({
  query,
  loop = true,
  pageName,
  pageAvatarUrl,
}: Omit<SearchToShopProps, 'active'> & { query: string }) {
  const colors = useColors();
  const { t } = useFirstTexts('preview', { keyPrefix: 'searchToShop' });
  const typed = useTypedText(query, SEARCH_TO_SHOP_PERIOD, loop);
  // Used for the shop row, the first page row and the seller line, so that all three show the same
  // face. The sample picture steps in when no stored image can be resolved.
  const avatar = resolveStoredImageUrl(pageAvatarUrl) ?? pictures.shop;
  const seal = <PremiumBadge size={previewFontScale.sublabel} />;
  const section = (label: string) => (
    <MiniText size="sublabel" bold color="textSecondary" style={styles.section}>
      {label}
    </MiniText>
  );

  // The two layers are both mounted all the time and lie on top of each other; opacity alone
  // decides which is seen. The still moment of 3500 falls after the last row is in at 2350 and
  // before the tap at 3800, when the results are complete and at rest.
  return (
    <Stage period={SEARCH_TO_SHOP_PERIOD} loop={loop} still={3500}>
      <Actor opacity={search} style={styles.layer}>
        <View style={[styles.search, { backgroundColor: colors.surface }]}>
          <Icon name="search" size={previewFontScale.label} color={colors.textSecondary} />
          <MiniText>
            {typed}
            <MiniText color="primary">{CURSOR}</MiniText>
          </MiniText>
        </View>
        <Actor opacity={results} style={styles.results}>
          {section(t('postsLabel'))}
          <MiniResultRow
            opacity={rows[0]}
            leading={<MiniRowIcon name="document-text-outline" />}
            label={pageName || t('post1Author')}
            sublabel={t('post1Excerpt')}
          />
          <MiniResultRow
            opacity={rows[1]}
            leading={<MiniRowIcon name="document-text-outline" />}
            label={t('post2Author')}
            sublabel={t('post2Excerpt')}
          />
          {section(t('shopsLabel'))}
          <Actor scale={shopTap}>
            <MiniResultRow
              opacity={rows[2]}
              leading={<MiniRowPhoto source={avatar} />}
              label={pageName || t('shopName')}
              badge={seal}
            />
          </Actor>
          {section(t('pagesLabel'))}
          <MiniResultRow
            opacity={rows[3]}
            leading={<MiniRowPhoto source={avatar} />}
            label={pageName || t('page1Name')}
            badge={seal}
          />
          <MiniResultRow
            opacity={rows[4]}
            leading={<MiniRowPhoto source={pictures.secondPage} />}
            label={t('page2Name')}
            badge={seal}
          />
          <MiniResultRow
            opacity={rows[5]}
            leading={<MiniRowPhoto source={pictures.thirdPage} />}
            label={t('page3Name')}
          />
        </Actor>
      </Actor>

      <Actor opacity={product} style={styles.layer}>
        <CachedImage source={pictures.shop} style={styles.photo} />
        <View style={styles.line}>
          <MiniRowPhoto source={avatar} />
          <MiniText size="sublabel" style={styles.seller}>
            {pageName || t('productBrand')}
          </MiniText>
          <Icon name="checkmark-circle" size={previewFontScale.label} color={colors.primary} />
        </View>
        <MiniText bold>{t('productName')}</MiniText>
        <View style={styles.line}>
          <MiniText bold>{t('productPrice')}</MiniText>
          <MiniText size="sublabel" color="textSecondary" style={styles.formerPrice}>
            {t('productComparePrice')}
          </MiniText>
        </View>
        <Actor opacity={buttons} style={styles.buttons}>
          <Actor
            scale={orderTap}
            style={[
              styles.button,
              { backgroundColor: colors.primary, borderColor: colors.primary },
            ]}
          >
            <MiniText size="sublabel" bold color="primaryContrast">
              {t('orderButton')}
            </MiniText>
          </Actor>
          <View style={[styles.button, { borderColor: colors.border }]}>
            <MiniText size="sublabel" bold>
              {t('addToCartButton')}
            </MiniText>
          </View>
        </Actor>
      </Actor>
    </Stage>
  );
}

/**
 * The automatic top margin on buttons pushes them to the bottom of the layer, however many lines
 * the product texts take.
 */
const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, padding: 12, gap: 6 },
  search: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    height: 30,
    paddingHorizontal: 12,
    borderRadius: radius.full,
  },
  results: { gap: spacing.xs },
  section: { textTransform: 'uppercase', letterSpacing: 0.5, marginTop: 2 },
  photo: { width: '100%', height: 215, borderRadius: radius.md },
  line: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  seller: { flexShrink: 1 },
  formerPrice: { textDecorationLine: 'line-through' },
  buttons: { flexDirection: 'row', gap: spacing.sm, marginTop: 'auto' },
  button: {
    flex: 1,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: radius.md,
  },
});
