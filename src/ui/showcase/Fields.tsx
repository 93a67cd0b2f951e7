/*
 * Shows the text, search, tag, date and multiple-choice inputs, filled so that hints, errors and
 * limits can be seen without typing. Inputs with a `value` or a selection are controlled by the
 * state here, while the e-mail, password and country fields only get a `defaultValue` and hold
 * their own text.
 */
import { useState } from 'react';
import { DateRangePicker } from '../DateRangePicker';
import { NO_DATES } from '../date-range';
import { ErrorTooltip } from '../ErrorTooltip';
import { IconButton } from '../IconButton';
import { MultiSelectChips } from '../MultiSelectChips';
import { SearchField } from '../SearchField';
import { TagEditor } from '../TagEditor';
import { TextField } from '../TextField';
import { Group } from './Group';

/**
 * The label doubles as the value, so a selection is a list of these exact words. Eight options
 * exceed the `collapsedCount` of 5 below, so there is something to collapse.
 */
const concerns = [
  'Acné',
  'Taches',
  'Peau sèche',
  'Brillance',
  'Rougeurs',
  'Rides',
  'Cernes',
  'Sensibilité',
].map((label) => ({ value: label, label }));

export function Fields() {
  const [name, setName] = useState('Awa Diop');
  const [about, setAbout] = useState('');
  const [search, setSearch] = useState('karité');
  // Free text, not tied to `concerns`: the lower-case words here needn't match an option.
  const [tags, setTags] = useState(['acné', 'peau sèche']);
  const [dates, setDates] = useState(NO_DATES);
  // Spelled as in `concerns`, accents included, or the chips would not match. With two chosen and
  // a `max` of 3, one more choice reaches the limit.
  const [chosen, setChosen] = useState(['Acné', 'Cernes']);
  return (
    <>
      <Group title="Texte">
        <TextField
          label="Nom"
          value={name}
          onChangeText={setName}
          hint="Celui que tes amies voient."
        />
        <TextField
          label="Présentation"
          multiline
          value={about}
          onChangeText={setAbout}
          placeholder="Parle de ta routine"
          maxLength={160}
          counter
        />
        <TextField
          label="Adresse e-mail"
          defaultValue="awa@exemple"
          error="Cette adresse n’est pas complète."
        />
        <TextField
          label="Mot de passe"
          secureTextEntry
          defaultValue="secret-secret"
          trailing={<IconButton icon="eye-outline" label="Afficher" color="textSecondary" />}
        />
        <TextField label="Pays" defaultValue="Congo" editable={false} />
        <ErrorTooltip variant="hint" message="Ce nom est libre." />
      </Group>
      <Group title="Recherche">
        <SearchField value={search} onChange={setSearch} placeholder="Chercher un produit" />
      </Group>
      <Group title="Étiquettes">
        <TagEditor
          values={tags}
          onChange={setTags}
          placeholder="Ajoute une préoccupation"
          accessibilityLabel="Préoccupations"
        />
      </Group>
      <Group title="Dates">
        <DateRangePicker
          value={dates}
          onChange={setDates}
          presets={[
            { label: '1 jour', days: 1 },
            { label: '1 semaine', days: 7 },
          ]}
        />
      </Group>
      <Group title="Choix multiples">
        <MultiSelectChips
          options={concerns}
          selected={chosen}
          onChange={setChosen}
          max={3}
          collapsedCount={5}
        />
      </Group>
    </>
  );
}
