import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { SectionTabs } from '#/ui/SectionTabs';
import { AdminSidebarShell } from '../shell/AdminSidebarShell';
import { agentsQuery } from './agents';
import { PromptVersions } from './PromptVersions';
import { PROMPT_AGENT_CODES, type PromptAgentCode } from './prompts';

/** What some AI agents are told of their task, now and before. */
export function AdminAiPromptsScreen() {
  const { t } = useTranslation('screens');
  const [agent, setAgent] = useState<PromptAgentCode>(PROMPT_AGENT_CODES[0]);
  const agents = useQuery(agentsQuery);
  const nameOf = (code: string) => agents.data?.find((one) => one.code === code)?.name ?? code;
  return (
    <AdminSidebarShell
      activeKey="aiPrompts"
      title={t('SCREEN-195.title')}
      subtitle={t('SCREEN-195.description')}
    >
      <SectionTabs
        activeKey={agent}
        onChange={setAgent}
        tabs={PROMPT_AGENT_CODES.map((key) => ({ key, label: nameOf(key) }))}
      />
      {/* By its key, nothing that was typed for one agent is ever saved for another. */}
      <PromptVersions key={agent} agent={agent} />
    </AdminSidebarShell>
  );
}
