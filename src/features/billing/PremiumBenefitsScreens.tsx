import { useQuery } from '@tanstack/react-query';
import { type Href, useIsFocused, useLocalSearchParams } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { pageRoute } from '#/core/author-route';
import { Emblem } from '#/ui/Emblem';
import { Loaded } from '#/ui/Loaded';
import { goBackOr, MoveOn } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { PremiumBenefitsSections } from './components/PremiumBenefitsSections';
import { premiumQuery } from './premium';
import { type Subject, subjectParams, useSubject } from './subject';
import { subscriptionQuery } from './subscription';

export function ProfilePremiumBenefitsScreen() {
  const subject = useSubject(null);
  return subject && <PremiumBenefits subject={subject} home="/(app)/(me)/profile" />;
}

export function PagePremiumBenefitsScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const subject = useSubject(id);
  const home = pageRoute(id);
  return subject && <PremiumBenefits subject={subject} home={home} />;
}

/** Thanks for the plan, and all that it brings. Without one it leads to the plans. */
function PremiumBenefits({ subject, home }: { subject: Subject; home: Href }) {
  const { t } = useTranslation('billing');
  const subscribed = useIsFocused();
  const premium = useQuery({ ...premiumQuery(subject), subscribed });
  const subscription = useQuery({ ...subscriptionQuery(subject), subscribed });
  const of = subject.pageId ? 'page' : 'profile';
  const title = t(`premiumBenefits.${of}Title`);

  if (premium.data === false && !premium.isFetching) {
    const params = { ...subjectParams(subject), reason: 'premium_expired' };
    return <MoveOn href={{ pathname: '/(app)/(billing)/plans', params }} />;
  }
  return (
    <Screen title={title} onBack={() => goBackOr(home)}>
      {/* An older no is asked again before it counts. */}
      <Loaded query={{ ...premium, data: premium.data || undefined }}>
        {() => (
          <>
            <View style={styles.thanks}>
              <Emblem icon="star" color="warning" />
              <Txt heading={2} size="xl" weight="bold" center>
                {title}
              </Txt>
              <Txt color="textSecondary" center>
                {t(`premiumBenefits.${of}Subtitle`)}
              </Txt>
            </View>
            <Loaded query={subscription}>
              {({ tier, audience }) => <PremiumBenefitsSections audience={audience} tier={tier} />}
            </Loaded>
          </>
        )}
      </Loaded>
    </Screen>
  );
}

const styles = StyleSheet.create({
  thanks: { alignItems: 'center', gap: spacing.sm, paddingVertical: spacing.lg },
});
