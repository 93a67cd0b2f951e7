/*
 * Draws one check as a row with its mark, and lets the person open what lies behind it. CheckRow
 * works out the further text first, since this decides whether the row can be pressed at all.
 * Places where a serial code was seen are listed beneath by Localities, which opens and closes on
 * its own.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { Icon } from '#/ui/Icon';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, minTouchTarget, spacing } from '#/ui/tokens';
import type { AuthenticityCheck, SerialCodeLocality } from '../report';
import { reportText } from '../result/catalog-text';
import { SignedRow } from '../result/SectionCard';
import { CHECK_MARKS } from './marks';

/** One check of the report; where there is more to tell, a press shows it. */
export function CheckRow({ check }: { check: AuthenticityCheck }) {
  const colors = useColors();
  const { t } = useTranslation('scanner');
  const [isOpen, setOpen] = useState(false);
  const { evidence, evidenceKey, evidenceParams, localities = [] } = check;
  // Evidence given as text goes before evidence given as a catalog key. With neither, this is an
  // empty string, and the row gets no chevron and no press.
  const more = evidence ?? (evidenceKey ? reportText(evidenceKey, evidenceParams) : '');
  // Built once and then put into either a Tap or a plain View. Both have the same style, so rows
  // with and without more to tell keep the same height and spacing.
  const row = (
    <SignedRow {...CHECK_MARKS[check.status]}>
      <View style={styles.row}>
        <Txt size="sm" style={styles.fill}>
          {reportText(check.detail)}
        </Txt>
        {more && (
          <Icon
            name={isOpen ? 'chevron-up' : 'chevron-down'}
            size={iconSize.sm}
            color={colors.textSecondary}
          />
        )}
      </View>
    </SignedRow>
  );
  return (
    <View>
      {more ? (
        <Tap
          aria-label={`${reportText(check.detail)} — ${t('authenticity.checkDetailsHint')}`}
          aria-expanded={isOpen}
          onPress={() => setOpen(!isOpen)}
          style={styles.tap}
        >
          {row}
        </Tap>
      ) : (
        <View style={styles.tap}>{row}</View>
      )}
      {isOpen && (
        <Txt size="sm" color="textSecondary" style={styles.more}>
          {more}
        </Txt>
      )}
      {localities.length > 0 && <Localities localities={localities} />}
    </View>
  );
}

/**
 * Stands outside the Tap of its row, so its button doesn't open the evidence as well, and a check
 * without evidence can still show its places.
 */
function Localities({ localities }: { localities: SerialCodeLocality[] }) {
  const { t } = useTranslation('scanner');
  const [isOpen, setOpen] = useState(false);
  // A country and a city are joined by the translation, a country or a city alone is shown as it
  // is, and null for both gives the text for an unknown place.
  const nameOf = ({ country, city }: SerialCodeLocality) =>
    country && city
      ? t('authenticity.serialCodeReuse.localityCountryCity', { country, city })
      : (country ?? city ?? t('authenticity.serialCodeReuse.localityUnknown'));
  // The rows are keyed by index because names can repeat: two places without country and city
  // would both have the text for unknown.
  return (
    <View style={styles.localities}>
      <Button
        compact
        kind="ghost"
        icon={isOpen ? 'chevron-up' : 'location-outline'}
        title={t('authenticity.serialCodeReuse.showLocalitiesButton')}
        aria-expanded={isOpen}
        onPress={() => setOpen(!isOpen)}
      />
      {isOpen &&
        localities.map((locality, index) => (
          <View key={index} style={styles.row}>
            <Txt size="sm" style={styles.fill}>
              {nameOf(locality)}
            </Txt>
            <Txt size="sm" weight="bold">
              {locality.count}
            </Txt>
          </View>
        ))}
    </View>
  );
}

/**
 * The width of a medium icon and a small gap, by which the opened text and the places are set in
 * from the edge of the row.
 */
const INDENT = iconSize.md + spacing.sm;
/** Above and below each row, so that two lines of one stay nearer to each other. */
const GAP = 12;

/**
 * The negative top margin of "more" draws the opened text up into the padding below its row, so
 * that it reads as part of that check and not of the next one.
 */
const styles = StyleSheet.create({
  tap: { minHeight: minTouchTarget, justifyContent: 'center', paddingVertical: GAP },
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  fill: { flex: 1 },
  more: { marginLeft: INDENT, marginTop: -spacing.sm, marginBottom: GAP, fontStyle: 'italic' },
  localities: { marginLeft: INDENT, marginBottom: GAP, gap: spacing.xs },
});
