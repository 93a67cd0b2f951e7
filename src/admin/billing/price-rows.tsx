/*
 * Draws the rows in which staff edit prices, scan credits and credit packs, and the form for a new
 * pack. Each row gives its stored values to useEditor as text, checks what is typed while
 * rendering, and turns it into numbers only on saving. What was stored when the row was drawn goes
 * along with the changes to single scans and packs, so that the server can compare. If a stored
 * value changes during editing, Moved shows what it became.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { NumberField } from '#/ui/NumberField';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { spacing } from '#/ui/tokens';
import { breakable } from '../kit/breakable';
import { Feedback, Moved, SaveButton, SwitchChip } from '../kit/editor-parts';
import { useEditor } from '../kit/use-editor';
import {
  type CreditPack,
  type PayPerUsePrice,
  setPayPerUsePrice,
  upsertScannerCreditPack,
} from './pricing';

// The rows of the pricing screen. Each is saved by itself.

/** Below, the operators' fees would eat it up. */
export const LOWEST_SINGLE_PRICE = 250;

/** What people type as the code of a new pack, as codes are written. */
export const typedCode = (text: string) =>
  text
    .toUpperCase()
    .replace(/[^A-Z0-9_]/g, '')
    .slice(0, 40);

/** One whole number: the price of a plan, or the credits that a scan takes. */
export function PriceRow({
  label,
  sublabel,
  value,
  onSave,
}: {
  label: string;
  sublabel?: string;
  value: number;
  onSave: (value: number) => Promise<void>;
}) {
  const { t } = useTranslation('admin');
  // The field is edited as text, so it can be empty in between. The save button is disabled then,
  // as Number('') would otherwise store 0.
  const editor = useEditor(
    { value: String(value) },
    (typed) => onSave(Number(typed.value)),
    t('pricing.saveError'),
  );
  return (
    <Row>
      <View style={styles.line}>
        <View style={styles.words}>
          <Txt weight="semibold">{label}</Txt>
          {sublabel && (
            <Txt size="sm" color="textSecondary">
              {breakable(sublabel)}
            </Txt>
          )}
        </View>
        <NumberField
          hideLabel
          label={t('pricing.valueLabel', { label: sublabel ? `${label} · ${sublabel}` : label })}
          maxDigits={9}
          textAlign="right"
          value={editor.values.value}
          editable={!editor.busy}
          onChangeText={(text) => editor.change({ value: text })}
          style={styles.number}
        />
        <SaveButton
          busy={editor.busy}
          disabled={!editor.isChanged || !editor.values.value}
          onPress={editor.save}
        />
      </View>
      <Moved to={editor.moved('value') && value} />
      <Feedback {...editor} saved={t('pricing.saveSuccess')} />
    </Row>
  );
}

/** What a single scan of one kind costs, and whether it is offered. */
export function PayPerUseRow({ row }: { row: PayPerUsePrice }) {
  const { t } = useTranslation(['admin', 'common']);
  // A kind without a price is an empty text here, not 'null'. The price field's handler also
  // relies on this to recognize a first price.
  const storedPrice = String(row.price_amount ?? '');
  // An emptied price is saved as null, not as 0. The row itself goes along as what was seen, next
  // to the new price and state.
  const editor = useEditor(
    { price: storedPrice, active: row.active },
    (typed) => setPayPerUsePrice(row, typed.price ? Number(typed.price) : null, typed.active),
    t('pricing.saveError'),
  );
  const { change, busy } = editor;
  // Typing a price switches the offer on only if none is stored and the field was empty. Typing
  // 300 does so at the 3; if staff then switch it off, the following digits leave it off.
  const { price, active } = editor.values;
  const action = t(`pricing.actionLabels.${row.action}`);
  const quality = t(`pricing.qualityLabels.${row.quality}`);
  // 249 is too low and 250 is allowed. The empty field has to be excluded, since Number('') is 0
  // and would count as too low.
  const isTooLow = price !== '' && Number(price) < LOWEST_SINGLE_PRICE;
  // An empty price is fine as long as the scan is not offered, so a price can be removed by
  // clearing the field and switching the offer off.
  const lacksPrice = active && !price;
  // Takes the state as a parameter because two are described: the one chosen in the switch, and
  // the stored one when it changed meanwhile.
  const stateText = (on: boolean) =>
    t(on ? 'pricing.payPerUseActive' : 'pricing.payPerUseInactive');
  return (
    <Row>
      <View style={styles.line}>
        <View style={styles.words}>
          <Txt weight="semibold">{action}</Txt>
          <Txt size="sm" color="textSecondary">
            {quality}
          </Txt>
        </View>
        <SwitchChip
          text={stateText(active)}
          label={t('pricing.payPerUseActiveLabel', { action, quality })}
          value={active}
          disabled={busy}
          onChange={(on) => change({ active: on })}
        />
      </View>
      <View style={styles.fields}>
        <NumberField
          label={t('pricing.payPerUsePriceLabel')}
          aria-label={`${t('pricing.payPerUsePriceLabel')} · ${action} · ${quality}`}
          maxDigits={7}
          textAlign="right"
          value={price}
          editable={!busy}
          isInvalid={isTooLow || lacksPrice}
          onChangeText={(text) =>
            // Whoever gives a first price wants to offer it.
            change({ price: text, ...(!storedPrice && !price && text && { active: true }) })
          }
          style={styles.field}
        />
        <SaveButton
          busy={busy}
          disabled={!editor.isChanged || isTooLow || lacksPrice}
          onPress={editor.save}
        />
      </View>
      <ErrorTooltip
        message={
          isTooLow
            ? t('common:error.payPerUsePriceTooLow')
            : lacksPrice
              ? t('common:error.payPerUsePriceInvalid')
              : null
        }
      />
      {!active && price !== '' && (
        <Txt size="sm" color="textSecondary">
          {t('pricing.payPerUseNotOfferedHint')}
        </Txt>
      )}
      <Moved to={editor.moved('price') && (row.price_amount ?? '—')} />
      <Moved to={editor.moved('active') && stateText(row.active)} />
      <Feedback {...editor} saved={t('pricing.saveSuccess')} />
    </Row>
  );
}

/** A pack of credits that people buy. */
export function PackRow({ pack }: { pack: CreditPack }) {
  const { t } = useTranslation('admin');
  const { code } = pack;
  // The code identifies the pack and cannot be edited here. Passing the pack as second argument
  // makes this a change of an existing pack; without it the same call would create one.
  const editor = useEditor(
    { credits: String(pack.credits), price: String(pack.price_amount), active: pack.active },
    (typed) =>
      upsertScannerCreditPack(
        {
          code,
          credits: Number(typed.credits),
          price_amount: Number(typed.price),
          active: typed.active,
        },
        pack,
      ),
    t('pricing.saveError'),
  );
  const { change, busy } = editor;
  const { credits, price, active } = editor.values;
  const stateText = (on: boolean) => t(on ? 'pricing.packActive' : 'pricing.packInactive');
  // Shared by both number fields, so that they lock together while a save is under way.
  const field = { maxDigits: 9, textAlign: 'right', editable: !busy } as const;
  return (
    <Row>
      <View style={styles.line}>
        <Txt weight="semibold" style={styles.words}>
          {code}
        </Txt>
        <SwitchChip
          text={stateText(active)}
          label={t('pricing.packActiveLabel', { code })}
          value={active}
          disabled={busy}
          onChange={(on) => change({ active: on })}
        />
      </View>
      <View style={styles.fields}>
        <NumberField
          {...field}
          label={t('pricing.creditsLabel')}
          aria-label={`${t('pricing.creditsLabel')} · ${code}`}
          value={credits}
          onChangeText={(text) => change({ credits: text })}
          style={styles.field}
        />
        <NumberField
          {...field}
          label={t('pricing.priceLabel')}
          aria-label={`${t('pricing.priceLabel')} · ${code}`}
          value={price}
          onChangeText={(text) => change({ price: text })}
          style={styles.field}
        />
        <SaveButton
          busy={busy}
          disabled={!editor.isChanged || !credits || !price}
          onPress={editor.save}
        />
      </View>
      <Moved to={editor.moved('credits') && pack.credits} />
      <Moved to={editor.moved('price') && pack.price_amount} />
      <Moved to={editor.moved('active') && stateText(pack.active)} />
      <Feedback {...editor} saved={t('pricing.saveSuccess')} />
    </Row>
  );
}

/**
 * Numbers start as empty text, so that an untouched field can be told from a typed 0.
 */
const EMPTY = { code: '', credits: '', price: '' };

/**
 * Creates a pack that is on offer from the start. Codes in `taken` are refused while typing; the
 * server still decides, since no `seen` is sent and the code has to be free there.
 */
export function NewPackForm({ taken }: { taken: readonly string[] }) {
  const { t } = useTranslation(['admin', 'common']);
  const editor = useEditor<typeof EMPTY>(
    EMPTY,
    async (typed) => {
      const [amount, price_amount] = [Number(typed.credits), Number(typed.price)];
      await upsertScannerCreditPack({
        code: typed.code,
        credits: amount,
        price_amount,
        active: true,
      });
      // Empties the form for the next pack. A failed call throws before this line, so what was
      // typed is not discarded then.
      editor.discard();
    },
    t('pricing.saveError'),
  );
  const { change, busy } = editor;
  const { code, credits, price } = editor.values;
  const isTaken = taken.includes(code);
  // The code needs a letter first and at least three characters: 'PACK_10' passes, 'P1' is too
  // short and '10_PACK' starts with a digit. typedCode has already removed other characters and
  // raised the case, but it lets a leading digit through, so that is checked here.
  const isValid = /^[A-Z][A-Z0-9_]{2,}$/.test(code) && !isTaken && credits !== '' && price !== '';
  const field = { maxDigits: 9, editable: !busy } as const;
  return (
    <Row>
      <Txt heading={3} weight="semibold">
        {t('pricing.newPackTitle')}
      </Txt>
      <View style={styles.fields}>
        <TextField
          label={t('pricing.codeLabel')}
          placeholder={t('pricing.newPackCodePlaceholder')}
          autoCapitalize="characters"
          autoCorrect={false}
          value={code}
          editable={!busy}
          error={isTaken ? t('common:error.duplicate') : null}
          onChangeText={(text) => change({ code: typedCode(text) })}
          style={styles.code}
        />
        <NumberField
          {...field}
          label={t('pricing.creditsLabel')}
          value={credits}
          onChangeText={(text) => change({ credits: text })}
          style={styles.field}
        />
        <NumberField
          {...field}
          label={t('pricing.priceLabel')}
          value={price}
          onChangeText={(text) => change({ price: text })}
          style={styles.field}
        />
      </View>
      <Button
        compact
        icon="add"
        title={t('pricing.createButton')}
        busy={busy}
        disabled={!isValid}
        onPress={editor.save}
      />
      <Feedback {...editor} saved={t('pricing.saveSuccess')} />
    </Row>
  );
}

/**
 * The line above each row takes its color from the theme, which is known only while rendering;
 * hence it is not part of the styles below.
 */
export function Row({ children }: { children: React.ReactNode }) {
  const colors = useColors();
  return <View style={[styles.row, { borderTopColor: colors.border }]}>{children}</View>;
}

const styles = StyleSheet.create({
  row: { gap: spacing.sm, paddingTop: spacing.md, borderTopWidth: 1 },
  line: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  words: { flex: 1 },
  number: { width: 120 },
  fields: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: spacing.sm },
  field: { flexGrow: 1, flexShrink: 1, flexBasis: 90, maxWidth: 260 },
  code: { flexGrow: 2, flexShrink: 1, flexBasis: 220 },
});
