/*
 * Asks for a Page's name before deleting it, and shows the progress in the same card. The delete
 * button is enabled only while the typed text, trimmed, equals `page.name` exactly: case counts,
 * and an empty name can't be confirmed. `useAction` supplies the busy state that swaps the form
 * for a spinner.
 */
import { useNavigation } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { isActingAsPage, useIdentityStore } from '#/core/actor';
import { CenteredCard } from '#/ui/CenteredCard';
import { FormButtons } from '#/ui/FormButtons';
import { useBackToFeed } from '#/ui/navigation';
import { LoadingState } from '#/ui/states';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { useAction } from '#/ui/use-action';
import { deletePage, type Page } from '../page';

/** Deletes a Page, once its owner has typed its name. */
export function DeletePageCard({ page, onClose }: { page: Page; onClose: () => void }) {
  const { t } = useTranslation(['pages', 'common']);
  const [typed, setTyped] = useState('');
  const navigation = useNavigation();
  const backToFeed = useBackToFeed();
  // The identity is reset only after `deletePage` has resolved, so if it rejects, the person still
  // acts as the Page. The store is read at that moment through `getState()`, as the identity may
  // have changed while the request ran. Whoever has moved on to another screen meanwhile isn't
  // pulled back to the feed.
  const deletion = useAction(async () => {
    await deletePage(page.id);
    const { active, reset } = useIdentityStore.getState();
    if (isActingAsPage(active, page.id)) reset();
    if (navigation.isFocused()) backToFeed();
  });
  // It stays open until the outcome is known.
  const close = () => !deletion.busy && onClose();
  const prompt = t('manage.deletePageConfirmPrompt', { name: page.name });
  return (
    <CenteredCard visible onClose={close} title={t('manage.deletePageConfirmTitle')}>
      {deletion.busy ? (
        <LoadingState label={t('manage.deletingPage')} />
      ) : (
        <>
          <Txt size="sm">{t('manage.deletePageConfirmBody')}</Txt>
          <TextField
            label={prompt}
            placeholder={page.name}
            autoCapitalize="none"
            maxLength={100}
            value={typed}
            onChangeText={setTyped}
            error={deletion.error && t('manage.deletePageError')}
          />
          <FormButtons
            danger
            saveTitle={t('common:delete')}
            disabled={!page.name || typed.trim() !== page.name}
            onCancel={onClose}
            onSave={() => deletion.run()}
          />
        </>
      )}
    </CenteredCard>
  );
}
