import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';
import { errorText, FormError } from '#/core/errors';
import { Button } from '#/ui/Button';
import { Notice } from '#/ui/Notice';
import { NumberField } from '#/ui/NumberField';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { useAction } from '#/ui/use-action';
import { Feedback } from '../kit/editor-parts';
import { useDraft } from '../kit/use-draft';
import { useSaving } from '../kit/use-saving';
import { AgentCard, AgentSection } from './AgentCard';
import {
  changesOf,
  formOfAgent,
  IMPLEMENTED_AI_AGENT_CODES,
  keepAmount,
  settingsOfForm,
} from './agent-form';
import { type AiAgentConfig, saveAgent } from './agents';
import { ModelSlot } from './ModelSlot';

/** An agent that asks outside models: which ones, for how much money and how long. */
export function AiProviderAgentCard({ agent }: { agent: AiAgentConfig }) {
  const { t } = useTranslation('admin');
  const { values: form, set, isChanged } = useDraft(formOfAgent(agent));
  const switching = useAction((enabled: boolean) => saveAgent(agent.code, { enabled }), {
    describe: (problem) => errorText(problem, t('feedDistributionAgents.activateError')),
  });
  const saving = useSaving(async () => {
    const settings = settingsOfForm(form, agent);
    if (!settings) throw new FormError(t('aiProviderAgents.costCapInvalid'));
    // In the words in which it comes back: what is typed on meanwhile stays apart from it.
    set(formOfAgent({ ...agent, ...settings }));
    await saveAgent(agent.code, changesOf(settings, agent));
  }, t('feedDistributionAgents.saveError'));
  const type = (changes: Partial<typeof form>) => {
    saving.reset();
    set(changes);
  };
  const isImplemented = IMPLEMENTED_AI_AGENT_CODES.includes(agent.code);

  return (
    <AgentCard
      name={agent.name ?? agent.code}
      isActive={agent.enabled}
      isHeld={switching.busy || saving.busy}
      error={switching.error}
      onSwitch={(enabled) => {
        saving.reset();
        void switching.run(enabled);
      }}
    >
      {agent.purpose && (
        <Txt size="sm" color="textSecondary">
          {agent.purpose}
        </Txt>
      )}
      {!isImplemented && <Notice text={t('aiProviderAgents.notOperationalHint')} />}
      <AgentSection title={t('aiProviderAgents.providerPrimarySectionTitle')}>
        <ModelSlot
          isTitled
          providerLabel={t('aiProviderAgents.providerPrimarySectionTitle')}
          modelLabel={t('aiProviderAgents.modelPrimaryLabel')}
          provider={form.provider_primary}
          model={form.model_primary}
          onChange={(provider_primary, model_primary) => type({ provider_primary, model_primary })}
        />
      </AgentSection>
      <AgentSection title={t('aiProviderAgents.providerFallbackSectionTitle')}>
        <ModelSlot
          isTitled
          providerLabel={t('aiProviderAgents.providerFallbackSectionTitle')}
          modelLabel={t('aiProviderAgents.modelFallbackLabel')}
          provider={form.provider_fallback}
          model={form.model_fallback}
          onChange={(provider_fallback, model_fallback) =>
            type({ provider_fallback, model_fallback })
          }
        />
      </AgentSection>
      <AgentSection
        title={t('aiProviderAgents.qualityOverrideSectionTitle')}
        hint={t('aiProviderAgents.qualityOverrideHint')}
      >
        <ModelSlot
          providerLabel={t('aiProviderAgents.goPlusProviderLabel')}
          modelLabel={t('aiProviderAgents.goPlusModelLabel')}
          provider={form.provider_go_plus}
          model={form.model_go_plus}
          onChange={(provider_go_plus, model_go_plus) => type({ provider_go_plus, model_go_plus })}
        />
        <ModelSlot
          providerLabel={t('aiProviderAgents.goDeepProviderLabel')}
          modelLabel={t('aiProviderAgents.goDeepModelLabel')}
          provider={form.provider_go_deep}
          model={form.model_go_deep}
          onChange={(provider_go_deep, model_go_deep) => type({ provider_go_deep, model_go_deep })}
        />
      </AgentSection>
      <AgentSection title={t('aiProviderAgents.costCapSectionTitle')}>
        <TextField
          label={t('aiProviderAgents.costCapLabel')}
          keyboardType="decimal-pad"
          inputMode="decimal"
          value={form.daily_cost_cap}
          onChangeText={(text) => type({ daily_cost_cap: keepAmount(text) })}
          trailing={
            <Txt color="textSecondary" style={styles.suffix}>
              {t('aiProviderAgents.costCapSuffix')}
            </Txt>
          }
          style={styles.field}
        />
      </AgentSection>
      <AgentSection title={t('aiProviderAgents.resilienceSectionTitle')}>
        <NumberField
          label={t('aiProviderAgents.timeoutLabel')}
          hint={t('aiProviderAgents.timeoutHint')}
          unit={t('aiProviderAgents.timeoutSuffix')}
          maxDigits={6}
          value={form.timeout_ms}
          onChangeText={(timeout_ms) => type({ timeout_ms })}
          style={styles.field}
        />
        <NumberField
          label={t('aiProviderAgents.maxRetriesLabel')}
          hint={t('aiProviderAgents.maxRetriesHint')}
          maxDigits={1}
          value={form.max_retries}
          onChangeText={(max_retries) => type({ max_retries })}
          style={styles.field}
        />
      </AgentSection>
      <Feedback
        {...saving}
        isSaved={saving.isSaved && !isChanged}
        saved={t('feedDistributionAgents.saveSuccess')}
      />
      <Button
        compact
        icon="save-outline"
        title={t('feedDistributionAgents.saveButton')}
        busy={saving.busy}
        disabled={switching.busy}
        onPress={() => saving.run()}
      />
    </AgentCard>
  );
}

const styles = StyleSheet.create({
  field: { maxWidth: 320 },
  suffix: { paddingRight: 12 },
});
