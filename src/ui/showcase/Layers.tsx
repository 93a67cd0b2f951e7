/*
 * Opens a menu, a form, a dialog and a delete confirmation from a column of buttons, and shows two
 * toasts. One state value names the open layer, so opening another replaces the first in the same
 * update, and `close` clears whichever is open. The toasts go through `showToast` and leave that
 * state alone.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { ActionList } from '../ActionList';
import { BottomSheet } from '../BottomSheet';
import { Button } from '../Button';
import { CenteredCard } from '../CenteredCard';
import { ConfirmDeleteSheet } from '../ConfirmDeleteSheet';
import { goBackOr } from '../navigation';
import { TextField } from '../TextField';
import { Txt } from '../Txt';
import { showToast } from '../toast';
import { Group } from './Group';

/**
 * `null` means that no layer is open. With one value instead of four booleans, two layers can't
 * both be visible.
 */
type Open = 'menu' | 'form' | 'card' | 'delete' | null;

export function Layers() {
  const [open, setOpen] = useState<Open>(null);
  // Separate from `open`, as the confirmation stays up while its button shows progress.
  const [deleting, setDeleting] = useState(false);
  const close = () => setOpen(null);
  return (
    <Group title="Au-dessus de l’écran">
      <Button kind="secondary" title="Menu" onPress={() => setOpen('menu')} />
      <Button kind="secondary" title="Formulaire" onPress={() => setOpen('form')} />
      <Button kind="secondary" title="Dialogue" onPress={() => setOpen('card')} />
      <Button
        kind="secondary"
        title="Annonce"
        onPress={() => showToast('Ta publication est en ligne.')}
      />
      <Button
        kind="secondary"
        title="Annonce d’échec"
        onPress={() => showToast('La photo n’est pas partie. Vérifie ta connexion.', 'danger')}
      />

      <BottomSheet visible={open === 'menu'} onClose={close} label="Actions">
        <ActionList
          actions={[
            {
              label: 'Ouvrir une autre page',
              icon: 'open-outline',
              // The layer is closed before the push, because this screen may stay mounted under
              // the new page, and its menu would still be open on the way back.
              onPress: () => {
                close();
                router.push('/(public)/dev-components');
              },
            },
            { label: 'Enregistrer', icon: 'bookmark-outline', selected: true, onPress: close },
            { label: 'Modifier', icon: 'create-outline', disabled: true, onPress: close },
            {
              label: 'Retirer',
              icon: 'trash-outline',
              danger: true,
              // Goes straight from `'menu'` to `'delete'`. A call to `close` after this would win,
              // as the last update does, and leave nothing open.
              onPress: () => setOpen('delete'),
            },
          ]}
        />
      </BottomSheet>
      <BottomSheet visible={open === 'form'} onClose={close} title="Ajouter une adresse">
        <TextField label="Rue" />
        <TextField label="Ville" />
        <Button title="Poser une question" kind="ghost" onPress={() => setOpen('card')} />
        <Button title="Enregistrer" onPress={close} />
      </BottomSheet>
      <CenteredCard visible={open === 'card'} onClose={close} title="Quitter sans publier ?">
        <Txt size="sm" color="textSecondary">
          Ton brouillon reste sur cet appareil.
        </Txt>
        <Button title="Continuer à écrire" onPress={close} />
        <Button
          title="Quitter"
          kind="ghost"
          onPress={() => {
            // Closed first here as well, so that the card doesn't outlast the move to another
            // page.
            close();
            goBackOr('/');
          }}
        />
      </CenteredCard>
      <ConfirmDeleteSheet
        visible={open === 'delete'}
        message="Retirer « Beurre de karité » de ton catalogue ?"
        loading={deleting}
        onCancel={close}
        onConfirm={() => {
          // Set before the timer starts, so the sheet shows its loading state for the whole 800
          // ms. Nothing is deleted: the timer takes the place of a request, then resets the flag
          // and closes the sheet.
          setDeleting(true);
          setTimeout(() => {
            setDeleting(false);
            close();
          }, 800);
        }}
      />
    </Group>
  );
}
