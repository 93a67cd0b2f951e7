/*
 * Edits a Page's details, avatar and cover. The text is kept in `form` as it is typed; `read`
 * checks it and turns it into columns, for the starting point as well as for each save, so that
 * like is compared with like. The photos upload on their own and join the changed columns only on
 * saving.
 */
import { useQuery } from '@tanstack/react-query';
import { useNavigation } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { sharedChangesSince } from '#/core/changes-since';
import { checked } from '#/core/checked';
import { AvatarField, CoverField } from '#/features/profiles/edit/PhotoFields';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { LoadedForm } from '#/ui/Loaded';
import { useAction } from '#/ui/use-action';
import { leaveToManage, ManageScreen } from '../components/ManageScreen';
import { PageFields } from '../components/PageFields';
import { type EditedPage, editedPageQuery, updatePage } from '../page';
import { columnsOf, formOf, inputOf, type PageForm } from '../page-form';
import { updatePageSchema } from '../page-schema';
import { usePagePhoto } from './use-page-photo';

export function PageManageEditScreen() {
  const { t } = useTranslation('pages');
  return (
    <ManageScreen title={t('manage.editTitle')}>
      {(pageId) => <Editing pageId={pageId} />}
    </ManageScreen>
  );
}

function Editing({ pageId }: { pageId: string }) {
  const query = useQuery(editedPageQuery(pageId));
  return <LoadedForm query={query}>{(page) => page && <EditForm page={page} />}</LoadedForm>;
}

/**
 * Goes from form to columns in three steps: `inputOf` shapes and trims the input, `checked`
 * applies the schema, and `columnsOf` replaces absent values with null. A description of spaces,
 * for instance, becomes undefined and then null. `incomplete` is passed only when saving.
 */
const read = (form: PageForm, incomplete?: string) =>
  columnsOf(checked(updatePageSchema, inputOf(form), incomplete));

function EditForm({ page }: { page: EditedPage }) {
  const { t } = useTranslation('pages');
  const { id } = page;
  // As the Page was when the form opened: later reloads must not undo what is typed.
  const [form, setForm] = useState(() => formOf(page));
  // Kept in state so that the starting point stays that of the first render, however often the
  // form changes.
  const [changes] = useState(() => sharedChangesSince(() => read(form)));
  const cover = usePagePhoto(id, 'cover');
  const avatar = usePagePhoto(id, 'avatar');
  const navigation = useNavigation();
  const save = useAction(async () => {
    const { change, known } = changes(read(form, t('createPage.requiredError')));
    // A photo without a new reference is left out altogether. Sending null in its place would take
    // the stored photo away, as null stands for no photo in these columns.
    const photos = {
      ...(avatar.reference && { avatar_url: avatar.reference }),
      ...(cover.reference && { cover_url: cover.reference }),
    };
    await updatePage(id, { ...change, ...photos }, known);
    if (navigation.isFocused()) leaveToManage(id);
  });
  return (
    <>
      <CoverField label={t('manage.coverLabel')} stored={page.cover_url} photo={cover} />
      <AvatarField
        label={t('manage.avatarLabel')}
        icon="storefront-outline"
        stored={page.avatar_url}
        photo={avatar}
      />
      <PageFields
        form={form}
        onChange={(change) => setForm((typed) => ({ ...typed, ...change }))}
      />
      <ErrorTooltip message={save.error} />
      <Button
        title={t(save.busy ? 'manage.saving' : 'manage.saveButton')}
        busy={save.busy}
        disabled={avatar.uploading || cover.uploading}
        onPress={() => save.run()}
      />
    </>
  );
}
