/*
 * Shows the question balance of an account or a page and the packs that can be bought for it. The
 * page id from the address goes to the balance, the validity and each pack, so that what is bought
 * goes to the same owner whose balance is shown. The three queries are independent: the packs have
 * a loading state of their own, while the balance and the validity simply appear once they are
 * there. Pressing a pack moves on to the mobile money checkout.
 */
import { useQuery } from '@tanstack/react-query';
import { router, useIsFocused, useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { subjectParams } from '#/features/billing/subject';
import type { ScanQuality } from '#/features/scanner/scan-kinds';
import { paidItemValidityQuery } from '#/features/scanner/scan-passes';
import { Card } from '#/ui/Card';
import { formatDateTime } from '#/ui/dates';
import { Icon } from '#/ui/Icon';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { assistantQuotaQuery } from './conversations';
import { questionPacksQuery } from './question-packs';

/** How many questions are left, and packs of more. */
export function AssistantPacksScreen() {
  const { t } = useTranslation('scanner');
  // Without a page in the address this is null, not undefined, and the questions are those of the
  // account.
  const { pageId = null } = useLocalSearchParams<{ pageId?: string }>();
  // Updates reach the screen only while it is in focus, so a return from the checkout subscribes
  // the queries again.
  const subscribed = useIsFocused();
  const packs = useQuery({ ...questionPacksQuery(), subscribed });
  // Only the data is taken: while it is missing, or if it cannot be read, the line about validity
  // is left out and the packs are still offered.
  const { data: validity } = useQuery({ ...paidItemValidityQuery(pageId), subscribed });
  return (
    <Screen title={t('assistant.packsTitle')} onBack={() => goBackOr('/(app)/(scanner)/assistant')}>
      <Balance pageId={pageId} />
      <View>
        <Txt size="sm" color="textSecondary">
          {t('assistant.packsIntro')}
        </Txt>
        {validity && (
          <Txt size="sm" color="textSecondary">
            {t('assistant.packValidity', { count: validity.assistantPackDays })}
          </Txt>
        )}
      </View>
      <Loaded query={packs}>
        {(all) => {
          // Packs that are not active are dropped here, so a list with inactive ones alone ends in
          // the empty state as well.
          const forSale = all.filter(({ active }) => active);
          if (forSale.length === 0) return <EmptyState title={t('assistant.packsEmpty')} />;
          return forSale.map((pack) => <PackRow key={pack.code} pack={pack} pageId={pageId} />);
        }}
      </Loaded>
    </Screen>
  );
}

/**
 * Kept apart from the packs so that a slow or failed quota does not hold them back; until there is
 * a quota it renders nothing.
 */
function Balance({ pageId }: { pageId: string | null }) {
  const { t, i18n } = useTranslation('scanner');
  const subscribed = useIsFocused();
  const { data: quota } = useQuery({ ...assistantQuotaQuery(pageId), subscribed });
  if (!quota) return null;
  const { includedLimit, includedRemaining, purchasedRemaining, nextExpiry } = quota;
  const purchased = t('assistant.balancePurchased', { count: purchasedRemaining });
  // Falsy when nothing is going to expire; the text about purchased questions then stands alone,
  // without the separating dot.
  const expiry =
    nextExpiry &&
    t('assistant.balanceExpiry', { date: formatDateTime(nextExpiry, i18n.language, 'shortDate') });
  // A limit of zero is read as having no subscription. With a limit of 30 and 4 remaining the text
  // gets count 4 and limit 30; with limit 30 and 0 remaining it still shows the included
  // questions, as the limit decides and not the rest.
  return (
    <Card highlighted>
      <Txt heading={2} weight="bold">
        {t('assistant.balanceTitle')}
      </Txt>
      <Txt size="sm">
        {includedLimit > 0
          ? t('assistant.balanceIncluded', { count: includedRemaining, limit: includedLimit })
          : t('assistant.balanceNoSubscription')}
      </Txt>
      <Txt size="sm">{expiry ? `${purchased} · ${expiry}` : purchased}</Txt>
    </Card>
  );
}

function PackRow({
  pack,
  pageId,
}: {
  /**
   * The quality is part of a translation key below, so each of its values needs a title under
   * credits.quality.
   */
  pack: { code: string; questions: number; quality: ScanQuality; price_amount: number };
  pageId: string | null;
}) {
  const colors = useColors();
  const { t } = useTranslation('scanner');
  const { code, price_amount: amount } = pack;
  const questions = t('assistant.packQuestions', { count: pack.questions });
  // The label joins number and price because it is read out in place of the texts inside. Only the
  // code of the pack travels to the checkout, along with the owner; the price shown here is not
  // passed on.
  return (
    <Tap
      aria-label={`${questions} — ${amount} FCFA`}
      onPress={() =>
        router.push({
          pathname: '/(app)/(billing)/checkout/mobile-money',
          params: { ...subjectParams({ pageId }), assistantPack: code },
        })
      }
      style={[styles.pack, { backgroundColor: colors.surface, borderColor: colors.border }]}
    >
      <Icon name="chatbubbles-outline" size={iconSize.lg} color={colors.primary} />
      <View style={styles.words}>
        <Txt weight="bold">{questions}</Txt>
        <Txt size="sm" color="textSecondary">
          {t(`credits.quality.${pack.quality}.title`)}
        </Txt>
      </View>
      <Txt weight="semibold" color="primary">
        {t('assistant.packPrice', { amount })}
      </Txt>
    </Tap>
  );
}

const styles = StyleSheet.create({
  pack: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    padding: spacing.md,
    borderWidth: 1,
    borderRadius: radius.lg,
  },
  words: { flex: 1 },
});
