/*
 * Shows avatars, list rows, flags, badges and dates with fixed sample people and shops. It holds
 * no state: the content comes from constants that are set once when the module loads, and the one
 * timestamp is shared by the row, both formatted dates and the relative time.
 */
import { StyleSheet, View } from 'react-native';
import { Avatar } from '../Avatar';
import { Button } from '../Button';
import { AvatarVerifiedBadge, PremiumBadge, VerifiedBadge } from '../badges';
import { CountryFlag } from '../CountryFlag';
import { formatDateTime } from '../dates';
import { ListRow } from '../ListRow';
import { RelativeTime } from '../RelativeTime';
import { Txt } from '../Txt';
import { spacing } from '../tokens';
import { Group } from './Group';

/**
 * Each name is also its React key, so a repeated one would clash. The list mixes accents, a long
 * name and a single word.
 */
const names = ['Awa Diop', 'Grâce Ngoma', 'Fatou Bâ', 'Inès Kouassi', 'Nadia', 'Merveille Okemba'];
/**
 * Two-letter codes, passed on as `iso2` and used as keys, so these must be unique too.
 */
const countries = ['CG', 'CD', 'CI', 'CM', 'GA', 'BJ', 'GN', 'SN'];
/**
 * 26 hours rather than 24, to land clearly past a full day: loaded on Tuesday at 10:00, it gives
 * Monday at 08:00. Loaded at 01:00, it falls two calendar days back. The value doesn't move while
 * the app stays open.
 */
const yesterday = new Date(Date.now() - 26 * 3_600_000).toISOString();

export function People() {
  return (
    <>
      <Group title="Avatars">
        <View style={styles.row}>
          {names.map((name) => (
            <Avatar key={name} name={name} size={48} />
          ))}
        </View>
        <View style={styles.portrait}>
          <Avatar name="Awa Diop" seed="awa" size={94} />
          <AvatarVerifiedBadge avatarBoxSize={94} />
        </View>
      </Group>
      <Group title="Lignes">
        <View>
          <ListRow
            title="Grâce Ngoma"
            subtitle="Brazzaville · 4 amies en commun"
            avatar={{ name: 'Grâce Ngoma' }}
            badge={<PremiumBadge />}
            trailing={<Button title="Suivre" compact kind="secondary" />}
          />
          <ListRow
            title="Maison Karité, soins et parfums du monde entier"
            subtitle="Merci pour ta commande !"
            avatar={{ name: 'Maison Karité' }}
            badge={<VerifiedBadge />}
            trailing={<RelativeTime iso={yesterday} />}
            onPress={() => {}}
          />
          <ListRow title="Confidentialité" icon="lock-closed-outline" onPress={() => {}} />
          <ListRow
            title="Moyens de paiement"
            subtitle="Bientôt disponible"
            icon="card-outline"
            disabled
            onPress={() => {}}
          />
        </View>
      </Group>
      <Group title="Drapeaux et sceaux">
        <View style={styles.row}>
          {countries.map((code) => (
            <CountryFlag key={code} iso2={code} size={32} />
          ))}
        </View>
        <View style={styles.row}>
          <PremiumBadge size={48} />
          <PremiumBadge />
          <VerifiedBadge size={28} />
          <VerifiedBadge />
        </View>
      </Group>
      <Group title="Dates">
        <Txt>{formatDateTime(yesterday, 'fr')}</Txt>
        <Txt>{formatDateTime(yesterday, 'en', 'short')}</Txt>
        <RelativeTime iso={yesterday} />
      </Group>
    </>
  );
}

/**
 * The portrait box is as large as its avatar, and the badge gets the same 94 as `avatarBoxSize`.
 * Change all three together, or the badge is placed for another size.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
  portrait: { width: 94, height: 94 },
});
