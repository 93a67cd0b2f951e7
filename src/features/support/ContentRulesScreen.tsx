/*
 * Lays out the rules for content as four numbered steps: posts, products, photos and consequences.
 * The lists at the top hold only names; ContentRulesScreen turns them into translated texts and
 * passes these to Verdict, which draws each through Rule, while PhotoCards reads its own lists and
 * uses Rule directly. Nothing is loaded or stored, so changing a rule means changing a list
 * together with the translations of the support namespace.
 */
import { router } from 'expo-router';
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { Emblem } from '#/ui/Emblem';
import { Icon, type IconName } from '#/ui/Icon';
import { NumberedItem } from '#/ui/list-items';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';

// The names of the rules, which are their texts' keys.
const POSTS = {
  allowed: ['beauty', 'results', 'questions', 'yourself', 'tips'],
  forbidden: ['otherSales', 'sexual', 'violent', 'hate', 'scams'],
} as const;
/**
 * The list a name stands in is part of its key: 'care' leads to
 * contentRules.products.allowedItems.care and 'hair' to contentRules.products.forbiddenItems.hair.
 * Moving a name to the other list therefore needs its translation moved as well.
 */
const PRODUCTS = {
  allowed: ['care', 'sun', 'spots', 'oils', 'hygiene', 'supplements', 'baby'],
  forbidden: ['adultPerfume', 'hair', 'accessories', 'nonCosmetic', 'dangerous'],
} as const;
/**
 * Here both lists share the branch contentRules.photos.cover, unlike those above, so a name can
 * stand for one text only. Moving one between the lists changes its icon and colour but not its
 * key.
 */
const COVER = {
  allowed: ['alone', 'hand', 'background'],
  forbidden: ['noPoster', 'noPerson'],
} as const;
/**
 * These are all drawn as allowed; there is no forbidden list for them.
 */
const OTHER_PHOTOS = ['posters', 'beforeAfter', 'usage'] as const;
/**
 * The order carries meaning, as the position becomes the number shown: 'removed' is 1 and 'appeal'
 * is 4.
 */
const CONSEQUENCES = ['removed', 'warning', 'suspension', 'appeal'] as const;

/**
 * The step numbers are written by hand and not counted, so adding or moving a step means
 * renumbering those after it. In each pair of verdicts, the one without the allowed prop is the
 * forbidden list.
 */
export function ContentRulesScreen() {
  const { t } = useTranslation('support');
  return (
    <Screen title={t('contentRules.title')} onBack={() => goBackOr('/(app)/(feed)')}>
      <Card highlighted style={styles.hero}>
        <Emblem icon="shield-checkmark-outline" />
        <Txt heading={2} size="lg" weight="bold" center>
          {t('contentRules.heroTitle')}
        </Txt>
        <Txt size="sm" center>
          {t('contentRules.heroText')}
        </Txt>
      </Card>
      <Step step={1} icon="chatbubbles-outline" name="posts">
        <Verdict
          allowed
          rules={POSTS.allowed.map((rule) => t(`contentRules.posts.allowedItems.${rule}`))}
        />
        <Verdict
          rules={POSTS.forbidden.map((rule) => t(`contentRules.posts.forbiddenItems.${rule}`))}
        />
      </Step>
      <Step step={2} icon="storefront-outline" name="products">
        <Verdict
          allowed
          rules={PRODUCTS.allowed.map((rule) => t(`contentRules.products.allowedItems.${rule}`))}
        />
        <Verdict
          rules={PRODUCTS.forbidden.map((rule) =>
            t(`contentRules.products.forbiddenItems.${rule}`),
          )}
        />
      </Step>
      <Step step={3} icon="images-outline" name="photos">
        <PhotoCards />
      </Step>
      <Step step={4} icon="alert-circle-outline" name="consequences">
        <Card>
          {CONSEQUENCES.map((what, index) => (
            <NumberedItem key={what} number={index + 1}>
              <Txt size="sm">{t(`contentRules.consequences.${what}`)}</Txt>
            </NumberedItem>
          ))}
        </Card>
      </Step>
      <Button
        kind="secondary"
        icon="help-circle-outline"
        title={t('contentRules.help')}
        onPress={() => router.push('/(app)/(support)/support')}
      />
    </Screen>
  );
}

/**
 * Gives a section its numbered heading and puts the children below it. The name picks the title
 * and the subtitle, so the caller passes no text for them.
 */
function Step({
  step,
  icon,
  name,
  children,
}: {
  /**
   * Only inserted into the translated heading; it has no effect on where the section stands.
   */
  step: number;
  icon: IconName;
  /**
   * A new section needs its name added here and a title and subtitle under contentRules with that
   * name.
   */
  name: 'posts' | 'products' | 'photos' | 'consequences';
  children: ReactNode;
}) {
  const colors = useColors();
  const { t } = useTranslation('support');
  return (
    <View style={styles.step}>
      <View style={styles.stepHead}>
        <View style={[styles.stepIcon, { backgroundColor: colors.primaryTint }]}>
          <Icon name={icon} size={iconSize.md} color={colors.primary} />
        </View>
        <View style={styles.fill}>
          <Txt size="xs" weight="bold" color="primary" style={styles.upperCase}>
            {t('contentRules.step', { step })}
          </Txt>
          <Txt heading={2} size="lg" weight="bold">
            {t(`contentRules.${name}.title`)}
          </Txt>
          <Txt size="sm" color="textSecondary">
            {t(`contentRules.${name}.subtitle`)}
          </Txt>
        </View>
      </View>
      {children}
    </View>
  );
}

/**
 * Leaving out allowed gives the forbidden look. The rules arrive already translated and each text
 * serves as its React key, so two rules in one list must not read the same.
 */
function Verdict({ allowed = false, rules }: { allowed?: boolean; rules: string[] }) {
  const colors = useColors();
  const { t } = useTranslation('support');
  // One name serves twice: as the colour of the heading text and as the key into the theme for
  // border, icon and background. The background appends 14 to the value, about 8% opacity, which
  // needs six-digit hex colours in the theme.
  const color = allowed ? 'success' : 'danger';
  return (
    <View
      style={[
        styles.verdict,
        { backgroundColor: `${colors[color]}14`, borderColor: colors[color] },
      ]}
    >
      <View style={styles.rule}>
        <Icon name={allowed ? 'checkmark' : 'close'} size={iconSize.md} color={colors[color]} />
        <Txt heading={3} size="sm" weight="bold" color={color} style={styles.upperCase}>
          {t(allowed ? 'contentRules.allowed' : 'contentRules.forbidden')}
        </Txt>
      </View>
      {rules.map((rule) => (
        <Rule key={rule} allowed={allowed} text={rule} />
      ))}
    </View>
  );
}

/**
 * Draws one line for both Verdict and PhotoCards, so a change here shows in all the lists of
 * allowed and forbidden rules. The text must come translated. It takes the width left beside the
 * icon, which makes long rules wrap there.
 */
function Rule({ allowed, text }: { allowed: boolean; text: string }) {
  const colors = useColors();
  return (
    <View style={styles.rule}>
      <Icon
        name={allowed ? 'checkmark-circle' : 'close-circle'}
        size={iconSize.md}
        color={colors[allowed ? 'success' : 'danger']}
      />
      <Txt size="sm" style={styles.fill}>
        {text}
      </Txt>
    </View>
  );
}

/**
 * Puts the rules for the cover photo and for the other photos in two cards. The cover card lists
 * allowed rules before forbidden ones without a heading between them, so there only the icon and
 * its colour tell them apart. The React keys are the rule names, which must stay distinct within a
 * card.
 */
function PhotoCards() {
  const colors = useColors();
  const { t } = useTranslation('support');
  return (
    <View style={styles.photoCards}>
      <Card style={[styles.photoCard, { borderColor: colors.primary }]}>
        <View style={[styles.badge, { backgroundColor: colors.primary }]}>
          <Txt size="xs" weight="bold" color="primaryContrast">
            {t('contentRules.photos.coverBadge')}
          </Txt>
        </View>
        <Txt heading={3} weight="semibold">
          {t('contentRules.photos.coverTitle')}
        </Txt>
        {COVER.allowed.map((rule) => (
          <Rule key={rule} allowed text={t(`contentRules.photos.cover.${rule}`)} />
        ))}
        {COVER.forbidden.map((rule) => (
          <Rule key={rule} allowed={false} text={t(`contentRules.photos.cover.${rule}`)} />
        ))}
      </Card>
      <Card style={styles.photoCard}>
        <View style={[styles.badge, { backgroundColor: `${colors.success}1A` }]}>
          <Txt size="xs" weight="bold" color="success">
            {t('contentRules.photos.otherBadge')}
          </Txt>
        </View>
        <Txt heading={3} weight="semibold">
          {t('contentRules.photos.otherTitle')}
        </Txt>
        {OTHER_PHOTOS.map((rule) => (
          <Rule key={rule} allowed text={t(`contentRules.photos.other.${rule}`)} />
        ))}
      </Card>
    </View>
  );
}

/**
 * Each photo card starts from a width of 240 with a gap of 12, so two fit in one row from 492
 * upwards. In a width of 400 the second wraps below, and flexGrow stretches both over the full
 * row. The verdict sets a width for its left border only, so its border colour shows as a bar on
 * that side.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  upperCase: { textTransform: 'uppercase' },
  hero: { alignItems: 'center' },
  step: { gap: 12, marginTop: spacing.sm },
  stepHead: { flexDirection: 'row', gap: 12 },
  stepIcon: {
    width: 44,
    height: 44,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
  verdict: { gap: spacing.sm, padding: spacing.md, borderLeftWidth: 4, borderRadius: radius.md },
  rule: { flexDirection: 'row', gap: spacing.sm },
  // Side by side where both have room.
  photoCards: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  photoCard: { flexGrow: 1, flexBasis: 240 },
  badge: {
    alignSelf: 'flex-start',
    paddingHorizontal: spacing.sm,
    paddingVertical: 2,
    borderRadius: radius.full,
  },
});
