/*
 * Puts a menu button in the top right corner and opens a sheet with the caller's actions, then
 * reporting, then blocking. The caller's actions and the report close the sheet before they run.
 * Blocking leaves it open, because its progress and its error are shown inside, and then hands
 * over to onBlocked.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { ActiveActor } from '#/core/actor';
import type { AuthorRef } from '#/core/authors';
import { type Action, ActionList } from '#/ui/ActionList';
import { BottomSheet } from '#/ui/BottomSheet';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { RoundButton } from '#/ui/RoundButton';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { block } from '../blocked/blocks';

/** What a visitor can do about a person or Page: report it, block it, and the given actions. */
export function VisitorMenu({
  target,
  actor,
  actions = [],
  onBlocked,
}: {
  target: AuthorRef;
  actor: ActiveActor;
  actions?: Action[];
  onBlocked: () => void;
}) {
  const { t } = useTranslation(['pages', 'common', 'interactions']);
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);
  // Runs onBlocked only after the block has gone through. When block throws, that step is skipped
  // and the person stays where they are, with the error under the list.
  const blocking = useAction(async () => {
    await block(actor, target);
    onBlocked();
  });
  // A target with a Page id counts as a Page even if it also has an account id. The choice decides
  // the report's route and the wording of both entries.
  const isPage = Boolean(target.authorPageId);
  const report = () =>
    router.push({
      pathname: '/(app)/(modals)/report/[targetType]/[targetId]/reason',
      params: isPage
        ? { targetType: 'page', targetId: target.authorPageId ?? '' }
        : { targetType: 'account', targetId: target.authorAccountId ?? '' },
    });
  // Copies an action with its label and icon and wraps only the press. The sheet closes first, so
  // it doesn't lie over a screen that the action opens.
  const closing = (action: Action): Action => ({
    ...action,
    onPress: () => {
      close();
      action.onPress();
    },
  });
  return (
    <>
      <RoundButton
        icon="ellipsis-vertical"
        label={t('interactions:postMenu.menuLabel')}
        aria-haspopup="menu"
        onPress={() => {
          // Clears the error of an earlier attempt, which would otherwise greet the person when
          // the menu opens again.
          blocking.reset();
          setOpen(true);
        }}
        style={{ top: 0, right: spacing.md }}
      />
      <BottomSheet visible={isOpen} onClose={close} label={t('interactions:postMenu.menuLabel')}>
        <ActionList
          actions={[
            ...actions.map(closing),
            closing({
              label: t(isPage ? 'publicPage.reportPage' : 'accountProfile.reportAccount'),
              icon: 'flag-outline',
              danger: true,
              onPress: report,
            }),
            {
              label: blocking.busy
                ? t('common:loading')
                : t(isPage ? 'publicPage.blockPage' : 'accountProfile.blockAccount'),
              icon: 'ban-outline',
              danger: true,
              disabled: blocking.busy,
              onPress: () => blocking.run(),
            },
          ]}
        />
        <ErrorTooltip message={blocking.error} />
      </BottomSheet>
    </>
  );
}
