/*
 * Lays out buttons, tabs, switches, notices, page states, a table and the text sizes with fixed
 * sample content, so that their variants can be compared side by side. Two pieces of state make
 * the tabs, the first switch and the radio rows respond. The other samples have empty handlers or
 * none, so pressing them changes nothing in this component. The text sizes come from the design
 * tokens and feed both the table and the last group.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '../Button';
import { ContentRulesLink } from '../ContentRulesLink';
import { DataTable } from '../DataTable';
import { IconButton } from '../IconButton';
import { Notice } from '../Notice';
import { RadioRow } from '../RadioRow';
import { SectionTabs } from '../SectionTabs';
import { SupportContactButton } from '../SupportContactButton';
import { EmptyState, ErrorState, LoadingState } from '../states';
import { ToggleRow } from '../ToggleRow';
import { Txt } from '../Txt';
import { spacing, typography } from '../tokens';
import { Group } from './Group';

/**
 * Read from the tokens, so a size added there shows up in the table and in the text samples
 * without a change here. `Object.keys` is typed as `string[]`, hence the cast. The names are
 * unique, which lets them serve as row keys.
 */
const sizes = Object.keys(typography.size) as (keyof typeof typography.size)[];

export function Controls() {
  // Must be one of the `key` values given to `SectionTabs` below, or no tab would match the active
  // key.
  const [tab, setTab] = useState('posts');
  // Shared by the data-saving switch and both radio rows, so they move together. At `true` the
  // switch is on and "Tout le monde" is checked; turning the switch off checks "Moi". As the
  // second row uses `!on`, exactly one radio row is checked at a time.
  const [on, setOn] = useState(true);
  // The disabled switch keeps a fixed `false`, and its handler is there but does nothing. The
  // table gets its rows in one go: page 1 of 10 rows, with the total taken from the same array, so
  // the two can't disagree while there are at most ten sizes.
  return (
    <>
      <Group title="Boutons">
        <Button title="Publier" />
        <Button title="Suivre la boutique" kind="secondary" icon="storefront-outline" />
        <Button title="Plus tard" kind="ghost" />
        <Button title="Supprimer mon compte" kind="danger" />
        <Button title="Enregistrer" busy />
        <Button title="Enregistrer" disabled />
        <View style={styles.row}>
          <Button title="Suivre" compact />
          <Button title="Message" compact kind="secondary" />
          <IconButton icon="heart-outline" label="Aimer" />
          <IconButton icon="bookmark" label="Enregistré" color="primary" />
        </View>
      </Group>
      <Group title="Onglets et réglages">
        <SectionTabs
          tabs={[
            { key: 'posts', label: 'Publications' },
            { key: 'shop', label: 'Catalogue' },
            { key: 'reviews', label: 'Avis' },
          ]}
          activeKey={tab}
          onChange={setTab}
        />
        <View>
          <ToggleRow
            title="Économie de données"
            subtitle="Les vidéos ne se lancent pas seules."
            value={on}
            onChange={setOn}
          />
          <ToggleRow title="Profil privé" value={false} disabled onChange={() => {}} />
        </View>
        <View role="radiogroup" aria-label="Qui voit tes abonnés">
          <RadioRow title="Tout le monde" checked={on} onPress={() => setOn(true)} />
          <RadioRow title="Moi" checked={!on} onPress={() => setOn(false)} />
        </View>
      </Group>
      <Group title="Remarques">
        <Notice text="Ton catalogue est visible par tout le monde." />
        <Notice
          tone="success"
          title="Paiement reçu"
          text="Ta formule est active jusqu’au 12 mars."
        />
        <Notice tone="warning" title="Connexion lente" text="Les photos arrivent en basse qualité.">
          <Button title="Réessayer" kind="ghost" compact />
        </Notice>
        <Notice
          tone="danger"
          text="La vérification a échoué. Reprends la photo en pleine lumière."
        />
        <ContentRulesLink />
        <SupportContactButton message="Bonjour" />
        <SupportContactButton variant="link" />
      </Group>
      <Group title="États">
        <LoadingState />
        <EmptyState
          icon="bag-handle-outline"
          title="Ton panier est vide"
          text="Découvre les produits des boutiques près de chez toi."
        >
          <Button title="Explorer" kind="secondary" />
        </EmptyState>
        <ErrorState error={new Error('Failed to fetch')} onRetry={() => {}} />
      </Group>
      <Group title="Tableau">
        <DataTable
          columns={[
            { key: 'size', label: 'Taille', render: (size: string) => <Txt>{size}</Txt> },
            { key: 'text', label: 'Texte', render: () => <Txt size="sm">Beauté</Txt> },
          ]}
          data={sizes}
          keyExtractor={(size) => size}
          loading={false}
          page={1}
          pageSize={10}
          totalCount={sizes.length}
          onPageChange={() => {}}
        />
      </Group>
      <Group title="Texte">
        {sizes.map((size) => (
          <Txt key={size} size={size}>
            Beauté à ta manière
          </Txt>
        ))}
      </Group>
    </>
  );
}

/**
 * `flexWrap` lets the compact buttons go on to a second line on a narrow screen.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
});
