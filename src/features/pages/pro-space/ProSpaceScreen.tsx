import { useInfiniteQuery } from '@tanstack/react-query';
import { router, useNavigation } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { errorText } from '#/core/errors';
import { queryClient } from '#/core/query';
import {
  consultSharedScan,
  proShareHistoryQuery,
  type ShareConsultStatus,
  useSharedScanResultStore,
} from '#/features/scanner/shared-scan';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { formatDateTime } from '#/ui/dates';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { Icon } from '#/ui/Icon';
import { ListRow } from '#/ui/ListRow';
import { Loaded } from '#/ui/Loaded';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, radius, spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { ManageScreen } from '../components/ManageScreen';
import { cleanShareCode, SHARE_CODE_LENGTH, showShareCode } from './share-code';

const REFUSALS = {
  UNAVAILABLE: 'proSpace.unavailable',
  RATE_LIMITED: 'proSpace.rateLimited',
  FORBIDDEN: 'proSpace.forbidden',
} as const;

/** Where a Page sees the scan results that people let it see. */
export function ProSpaceScreen() {
  const { t } = useTranslation('scanner');
  return (
    <ManageScreen title={t('proSpace.title')}>
      {(pageId) => <ProSpace pageId={pageId} />}
    </ManageScreen>
  );
}

function ProSpace({ pageId }: { pageId: string }) {
  const { t } = useTranslation(['scanner', 'common']);
  const [code, setCode] = useState('');
  const [refusal, setRefusal] = useState<ShareConsultStatus | null>(null);
  const navigation = useNavigation();
  const open = useAction(async (wanted: string) => {
    setRefusal(null);
    const { status, result } = await consultSharedScan(wanted, pageId);
    if (!result) {
      setRefusal(status);
      return;
    }
    useSharedScanResultStore.getState().open(result);
    setCode('');
    void queryClient.resetQueries({ queryKey: proShareHistoryQuery(pageId).queryKey });
    if (!navigation.isFocused()) return;
    router.push(
      result.kind === 'SKIN_ANALYSIS'
        ? '/(app)/(scanner)/skin-analysis/shared'
        : '/(app)/(scanner)/product-authenticity/shared',
    );
  });
  const isWhole = code.length === SHARE_CODE_LENGTH;
  const submit = () => isWhole && open.run(code);
  const text = refusal && REFUSALS[refusal as keyof typeof REFUSALS];
  return (
    <>
      <TitledCard icon="medkit-outline" title={t('proSpace.openTitle')}>
        <Txt size="sm" color="textSecondary">
          {t('proSpace.intro')}
        </Txt>
        <TextField
          label={t('proSpace.codeLabel')}
          placeholder={t('proSpace.codePlaceholder')}
          autoCapitalize="characters"
          autoCorrect={false}
          spellCheck={false}
          value={showShareCode(code)}
          onChangeText={(typed) => setCode(cleanShareCode(typed))}
          onSubmitEditing={submit}
        />
        <Button title={t('proSpace.open')} busy={open.busy} disabled={!isWhole} onPress={submit} />
        <ErrorTooltip message={text ? t(text) : (open.error ?? (refusal && errorText(null)))} />
      </TitledCard>
      <TitledCard icon="time-outline" title={t('proSpace.historyTitle')}>
        <History pageId={pageId} isOpening={open.busy} onOpen={open.run} />
      </TitledCard>
    </>
  );
}

function History({
  pageId,
  isOpening,
  onOpen,
}: {
  pageId: string;
  isOpening: boolean;
  onOpen: (code: string) => void;
}) {
  const { t, i18n } = useTranslation('scanner');
  const query = useInfiniteQuery(proShareHistoryQuery(pageId));
  return (
    <Loaded query={query}>
      {({ pages }) => {
        const shares = pages.flat();
        const total = pages.at(-1)?.[0]?.total_count ?? shares.length;
        if (shares.length === 0) {
          return <Txt color="textSecondary">{t('proSpace.historyEmpty')}</Txt>;
        }
        return (
          <View>
            {shares.map(({ share_id, code, scan_kind, last_viewed_at, available }) => {
              const date = formatDateTime(last_viewed_at, i18n.language, 'short');
              const viewed = t('proSpace.lastViewed', { date });
              const isSkin = scan_kind === 'SKIN_ANALYSIS';
              return (
                <ListRow
                  key={share_id}
                  icon={isSkin ? 'body-outline' : 'pricetag-outline'}
                  title={t(
                    isSkin ? 'proSpace.kind.SKIN_ANALYSIS' : 'proSpace.kind.PRODUCT_AUTHENTICITY',
                  )}
                  subtitle={available ? viewed : `${viewed} · ${t('proSpace.historyUnavailable')}`}
                  // No chevron on what can't be opened any more.
                  trailing={available ? undefined : false}
                  disabled={!available || !code || isOpening}
                  onPress={() => code && onOpen(code)}
                />
              );
            })}
            {shares.length < total && (
              <Button
                kind="ghost"
                title={t('proSpace.loadMore')}
                busy={query.isFetchingNextPage}
                onPress={() => query.fetchNextPage()}
              />
            )}
          </View>
        );
      }}
    </Loaded>
  );
}

function TitledCard({
  icon,
  title,
  children,
}: {
  icon: 'medkit-outline' | 'time-outline';
  title: string;
  children: React.ReactNode;
}) {
  const colors = useColors();
  return (
    <Card>
      <View style={styles.head}>
        <View style={[styles.badge, { backgroundColor: colors.primaryTint }]}>
          <Icon name={icon} size={iconSize.md} color={colors.primary} />
        </View>
        <Txt heading={2} weight="semibold" style={styles.title}>
          {title}
        </Txt>
      </View>
      {children}
    </Card>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  badge: {
    width: minTouchTarget,
    height: minTouchTarget,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
  },
  title: { flex: 1 },
});
