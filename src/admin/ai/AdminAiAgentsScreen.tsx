/*
 * Shows the cards of the AI agents under two tabs, one for agents that ask providers and one for
 * the internal ones. Each tab's part fetches its own data and hands it to the cards through
 * Loaded, so the screen itself holds nothing but the chosen tab. Both parts are mounted from the
 * start and the tab only hides one, which means that all three queries load whichever tab is open.
 */
import { useQuery } from '@tanstack/react-query';
import { useIsFocused } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { CenteredContainer } from '#/ui/CenteredContainer';
import { Loaded } from '#/ui/Loaded';
import { SectionTabs } from '#/ui/SectionTabs';
import { spacing } from '#/ui/tokens';
import { AdminSidebarShell } from '../shell/AdminSidebarShell';
import { AiProviderAgentCard } from './AiProviderAgentCard';
import { agentsQuery } from './agents';
import { FeedDistributionCard } from './FeedDistributionCard';
import { feedAgentQuery } from './feed-distribution';
import { ImageModerationCard } from './ImageModerationCard';
import { imageModerationQuery } from './image-moderation';

/** The agents that run by themselves, and those that ask outside models. */
export function AdminAiAgentsScreen() {
  const { t } = useTranslation(['admin', 'screens']);
  const [tab, setTab] = useState<'AI' | 'INTERNAL'>('INTERNAL');
  return (
    <AdminSidebarShell
      activeKey="aiAgents"
      title={t('screens:SCREEN-194.title')}
      subtitle={t('screens:SCREEN-194.description')}
    >
      <SectionTabs
        activeKey={tab}
        onChange={setTab}
        tabs={[
          { key: 'AI', label: t('feedDistributionAgents.aiTabLabel') },
          { key: 'INTERNAL', label: t('feedDistributionAgents.internalTabLabel') },
        ]}
      />
      <CenteredContainer keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
        {/* Both stay: what was typed in one is still there after a look at the other. */}
        <View style={[styles.cards, tab !== 'AI' && styles.hidden]}>
          <ProviderAgents />
        </View>
        <View style={[styles.cards, tab !== 'INTERNAL' && styles.hidden]}>
          <InternalAgents />
        </View>
      </CenteredContainer>
    </AdminSidebarShell>
  );
}

function ProviderAgents() {
  // Follows the focus of the screen, not the tab: the hidden half keeps listening too, and both
  // stop when another screen is in front.
  const agents = useQuery({ ...agentsQuery, subscribed: useIsFocused() });
  // Keyed by the agent's code, so a card keeps its state when the list is read again, even in
  // another order.
  return (
    <Loaded query={agents}>
      {(all) => all.map((agent) => <AiProviderAgentCard key={agent.code} agent={agent} />)}
    </Loaded>
  );
}

/** Each loads for itself: one that fails leaves the other to be used. */
function InternalAgents() {
  const subscribed = useIsFocused();
  // This query answers with the agent and its settings in one piece, so the card never gets one
  // without the other.
  const feed = useQuery({ ...feedAgentQuery, subscribed });
  const images = useQuery({ ...imageModerationQuery, subscribed });
  return (
    <>
      <Loaded query={feed}>
        {({ agent, settings }) => <FeedDistributionCard agent={agent} settings={settings} />}
      </Loaded>
      <Loaded query={images}>{(agent) => <ImageModerationCard agent={agent} />}</Loaded>
    </>
  );
}

const styles = StyleSheet.create({
  content: { padding: spacing.md, paddingBottom: spacing.xl },
  cards: { gap: spacing.md },
  hidden: { display: 'none' },
});
