/*
 * Edits the cover, description and colour of a Page's shop. `ManageScreen` passes on the Page's
 * id, `Editing` loads the settings, and `ShopForm` copies the description and colour into its own
 * state once, so a reload while it is mounted doesn't overwrite what is typed. Saving sends what
 * has changed since the form opened, together with the new cover if there is one.
 */
import { useQuery } from '@tanstack/react-query';
import { useNavigation } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { changesSince } from '#/core/changes-since';
import { checked } from '#/core/checked';
import { CoverField } from '#/features/profiles/edit/PhotoFields';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { LoadedForm } from '#/ui/Loaded';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { leaveToManage, ManageScreen } from '../components/ManageScreen';
import { boutiqueDescriptionSchema, pageSettingsQuery, savePageSettings } from '../page-settings';
import { ColorField } from './ColorField';
import { usePagePhoto } from './use-page-photo';

/** How a Page's shop looks, apart from the Page itself. */
export function EditShopScreen() {
  const { t } = useTranslation('pages');
  return (
    <ManageScreen title={t('editShop.title')}>
      {(pageId) => <Editing pageId={pageId} />}
    </ManageScreen>
  );
}

function Editing({ pageId }: { pageId: string }) {
  const query = useQuery(pageSettingsQuery(pageId));
  return (
    <LoadedForm query={query}>
      {(settings) => (
        <ShopForm
          pageId={pageId}
          storedCover={settings?.boutique_cover_url ?? null}
          storedDescription={settings?.boutique_description ?? ''}
          storedColor={settings?.boutique_primary_color ?? null}
        />
      )}
    </LoadedForm>
  );
}

function ShopForm({
  pageId,
  storedCover,
  storedDescription,
  storedColor,
}: {
  pageId: string;
  storedCover: string | null;
  storedDescription: string;
  storedColor: string | null;
}) {
  const { t } = useTranslation('pages');
  const cover = usePagePhoto(pageId, 'boutique_cover');
  const [description, setDescription] = useState(storedDescription);
  const [color, setColor] = useState(storedColor);
  // An empty description is stored as null. `Editing` turns that null into '' for the text field,
  // so a form that nobody touched reads as null again and not as a change.
  const read = () => ({
    boutique_description: checked(boutiqueDescriptionSchema, description) || null,
    boutique_primary_color: color,
  });
  // The initialiser runs on the first render alone, so `read` here closes over the values with
  // which the form opened. Calling `changesSince` again on each render would make the current
  // values the starting point, and no edit would count as a change.
  const [changes] = useState(() => changesSince(read));
  const navigation = useNavigation();
  // The cover is no part of `read`: its column is sent only when there is a new reference, and is
  // left out otherwise. The save button is disabled during an upload, since a save at that time
  // would go without the new photo.
  const save = useAction(async () => {
    await savePageSettings(pageId, {
      ...changes(read()),
      ...(cover.reference && { boutique_cover_url: cover.reference }),
    });
    if (navigation.isFocused()) leaveToManage(pageId);
  });
  return (
    <>
      <Txt color="textSecondary">{t('editShop.hint')}</Txt>
      <View style={styles.group}>
        <CoverField label={t('manage.coverLabel')} stored={storedCover} photo={cover} />
        <Txt size="xs" color="textSecondary">
          {t('editShop.coverDimensionsHint')}
        </Txt>
      </View>
      <TextField
        multiline
        counter
        label={t('editShop.descriptionLabel')}
        placeholder={t('editShop.descriptionPlaceholder')}
        maxLength={255}
        value={description}
        onChangeText={setDescription}
      />
      <ColorField value={color} onChange={setColor} />
      <ErrorTooltip message={save.error} />
      <Button
        title={t(save.busy ? 'manage.saving' : 'manage.saveButton')}
        busy={save.busy}
        disabled={cover.uploading}
        onPress={() => save.run()}
      />
    </>
  );
}

const styles = StyleSheet.create({ group: { gap: spacing.xs } });
