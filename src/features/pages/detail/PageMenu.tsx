/*
 * Offers sharing, reporting and blocking a Page from a round button that opens a sheet. Sharing
 * and reporting close the sheet first and then leave it behind. Blocking keeps it open, because
 * its progress and its error are shown there, and tells the parent through onBlocked once it has
 * worked.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { ActiveActor } from '#/core/actor';
import { buildPageShareUrl, shareLink } from '#/core/share-links';
import { ActionList } from '#/ui/ActionList';
import { BottomSheet } from '#/ui/BottomSheet';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { RoundButton } from '#/ui/RoundButton';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/useAction';
import { blockPage, type Page } from '../page';

/** What a visitor can do with a Page beside following it. */
export function PageMenu({
  page,
  actor,
  onBlocked,
}: {
  page: Page;
  actor: ActiveActor;
  /**
   * Called after the block has gone through; this menu does not close its own sheet then, so the
   * parent decides what is shown next.
   */
  onBlocked: () => void;
}) {
  const insets = useSafeAreaInsets();
  const { t } = useTranslation(['pages', 'common', 'interactions']);
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);
  // If blockPage throws, onBlocked is not reached and the reader stays on the Page with the error
  // in the sheet.
  const block = useAction(async () => {
    await blockPage(actor, page.id);
    onBlocked();
  });
  const share = () => {
    close();
    void shareLink(
      buildPageShareUrl(page.handle),
      t('common:share.pageMessage', { name: page.name }),
    );
  };
  // The report flow is shared between kinds of target, so the route needs the type 'page' beside
  // the id.
  const report = () => {
    close();
    router.push({
      pathname: '/(app)/(modals)/report/[targetType]/[targetId]/reason',
      params: { targetType: 'page', targetId: page.id },
    });
  };
  return (
    <>
      <RoundButton
        icon="ellipsis-vertical"
        label={t('interactions:postMenu.menuLabel')}
        aria-haspopup="menu"
        onPress={() => {
          // Clears the error of an earlier attempt, which would otherwise greet the reader on
          // reopening.
          block.reset();
          setOpen(true);
        }}
        style={{ top: insets.top + spacing.xs, right: spacing.md }}
      />
      <BottomSheet visible={isOpen} onClose={close} label={t('interactions:postMenu.menuLabel')}>
        <ActionList
          actions={[
            { label: t('common:share.buttonLabel'), icon: 'share-social-outline', onPress: share },
            {
              label: t('publicPage.reportPage'),
              icon: 'flag-outline',
              danger: true,
              onPress: report,
            },
            {
              label: t(block.busy ? 'common:loading' : 'publicPage.blockPage'),
              icon: 'ban-outline',
              danger: true,
              disabled: block.busy,
              onPress: () => block.run(),
            },
          ]}
        />
        <ErrorTooltip message={block.error} />
      </BottomSheet>
    </>
  );
}
