import { useQuery } from '@tanstack/react-query';
import { useIsFocused, useLocalSearchParams } from 'expo-router';
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { Card } from '#/ui/Card';
import { Icon } from '#/ui/Icon';
import { Loaded } from '#/ui/Loaded';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { EmptyState } from '#/ui/states';
import { Tag } from '#/ui/Tag';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, radius, spacing } from '#/ui/tokens';
import { type Ingredient, ingredientQuery } from './ingredients';
import { pickLocalizedText } from './localized';

export function IngredientDetailScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const { t } = useTranslation('beauty');
  const query = useQuery({ ...ingredientQuery(id), subscribed: useIsFocused() });
  return (
    <Screen
      title={query.data?.inci_name ?? t('ingredientDetail.title')}
      onBack={() => goBackOr('/(app)/(discover)/discover')}
    >
      <Loaded query={query}>
        {(ingredient) =>
          ingredient ? (
            <Cards ingredient={ingredient} />
          ) : (
            <EmptyState icon="flask-outline" title={t('ingredientDetail.notFound')} />
          )
        }
      </Loaded>
    </Screen>
  );
}

function Cards({ ingredient }: { ingredient: Ingredient }) {
  const colors = useColors();
  const { t, i18n } = useTranslation('beauty');
  const { common_names: names, ingredient_flags: flags } = ingredient;
  return (
    <>
      <Card>
        <Txt size="xl" weight="bold">
          {ingredient.inci_name}
        </Txt>
        {names.length > 0 && (
          <Txt color="textSecondary">
            {t('ingredientDetail.alsoKnownAs', { names: names.join(', ') })}
          </Txt>
        )}
        {ingredient.function && <Tag text={ingredient.function} />}
      </Card>
      {flags.length > 0 && (
        <TitledCard title={t('ingredientDetail.flagsTitle')}>
          {flags.map(({ id, risk_level, reason_i18n, regulation_ref }) => {
            const tone = risk_level === 'RED' ? 'danger' : 'warning';
            const reason = pickLocalizedText(reason_i18n, i18n.language);
            return (
              <View key={id} style={[styles.flag, { borderColor: colors[tone] }]}>
                <View style={styles.level}>
                  <Icon
                    name={risk_level === 'RED' ? 'warning' : 'alert-circle-outline'}
                    size={iconSize.md}
                    color={colors[tone]}
                  />
                  <Txt weight="semibold" color={tone}>
                    {t(`ingredientDetail.flags.${risk_level}`)}
                  </Txt>
                </View>
                {reason && <Txt>{reason}</Txt>}
                {regulation_ref && (
                  <Txt size="sm" color="textSecondary">
                    {t('ingredientDetail.regulationRef', { ref: regulation_ref })}
                  </Txt>
                )}
              </View>
            );
          })}
        </TitledCard>
      )}
      <TitledCard title={t('ingredientDetail.descriptionLabel')}>
        <Txt>
          {pickLocalizedText(ingredient.description_i18n, i18n.language) ??
            t('ingredientDetail.noDescription')}
        </Txt>
      </TitledCard>
    </>
  );
}

function TitledCard({ title, children }: { title: string; children: ReactNode }) {
  return (
    <Card>
      <Txt heading={2} weight="semibold">
        {title}
      </Txt>
      {children}
    </Card>
  );
}

const styles = StyleSheet.create({
  flag: { gap: spacing.xs, padding: 12, borderWidth: 1, borderRadius: radius.md },
  level: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
});
