/*
 * Edits one agent that asks outside models and saves it in two independent ways. The switch stores
 * `enabled` alone and at once, whereas the models, cost cap, timeout and retries are typed into an
 * editor and stored together by the save button. `formOfAgent` turns the agent into form text and
 * `settingsOfForm` turns the text back, giving nothing when it cannot be used. Both ways end in
 * `saveAgent` with the same agent, so the switch is held while either runs and the save button is
 * disabled during a switching.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';
import { errorText, FormError } from '#/core/errors';
import { Button } from '#/ui/Button';
import { Notice } from '#/ui/Notice';
import { NumberField } from '#/ui/NumberField';
import { TextField } from '#/ui/TextField';
import { Txt } from '#/ui/Txt';
import { useAction } from '#/ui/use-action';
import { Feedback, Moved } from '../kit/editor-parts';
import { useEditor } from '../kit/use-editor';
import { AgentCard, AgentSection } from './AgentCard';
import {
  asksGemini,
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
  // Worked out anew from `agent` on each render, so it follows the agent when that is read again.
  // It is both what the editor starts from and what the `Moved` lines show.
  const stored = formOfAgent(agent);
  // Sends only `enabled`; settings that are typed but not yet saved are not sent along with it.
  const switching = useAction((enabled: boolean) => saveAgent(agent, { enabled }), {
    describe: (problem) => errorText(problem, t('feedDistributionAgents.activateError')),
  });
  // The editor's state lives in this component and not among the card's children, so folding the
  // card does not lose what was typed. The last function below brings typed values into the form
  // they would have if read back from the agent.
  const editor = useEditor(
    stored,
    async (typed) => {
      const settings = settingsOfForm(typed, agent);
      // Thrown before `saveAgent` is reached, so unusable input stores nothing. A `FormError`
      // carries a text that is already translated.
      if (!settings) throw new FormError(t('aiProviderAgents.costCapInvalid'));
      await saveAgent(agent, settings);
    },
    t('feedDistributionAgents.saveError'),
    (typed) => {
      const settings = settingsOfForm(typed, agent);
      // Goes from form to settings and back, with the new settings laid over the agent so that
      // fields the form lacks keep their values. Input that cannot be turned into settings is left
      // as typed.
      return settings ? formOfAgent({ ...agent, ...settings }) : typed;
    },
  );
  const { values: form, change, moved } = editor;
  // Gives the props that the four model slots have in common. A slot's provider and model travel
  // as one string, so a single change replaces both; `movedTo` is the stored pair where `moved`
  // reports the key, and falsy otherwise.
  const slot = (key: 'primary' | 'fallback' | 'go_plus' | 'go_deep') => ({
    pair: form[key],
    movedTo: moved(key) && stored[key],
    onChange: (pair: string) => change({ [key]: pair }),
  });
  // Decides only whether the hint is shown. An agent outside the list can still be switched and
  // saved from here.
  const isImplemented = IMPLEMENTED_AI_AGENT_CODES.includes(agent.code);

  // For the cap, the timeout and the retries, an empty stored value is passed to `Moved` as a
  // dash, since an empty string would be as falsy as the value for a field that has not moved. The
  // hint on the cost cap depends on the models chosen in the form, not on the stored ones, so it
  // follows a choice before it is saved.
  return (
    <AgentCard
      name={agent.name ?? agent.code}
      isActive={agent.enabled}
      isHeld={switching.busy || editor.busy}
      error={switching.error}
      onSwitch={switching.run}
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
          {...slot('primary')}
        />
      </AgentSection>
      <AgentSection title={t('aiProviderAgents.providerFallbackSectionTitle')}>
        <ModelSlot
          isTitled
          providerLabel={t('aiProviderAgents.providerFallbackSectionTitle')}
          modelLabel={t('aiProviderAgents.modelFallbackLabel')}
          {...slot('fallback')}
        />
      </AgentSection>
      <AgentSection
        title={t('aiProviderAgents.qualityOverrideSectionTitle')}
        hint={t('aiProviderAgents.qualityOverrideHint')}
      >
        <ModelSlot
          providerLabel={t('aiProviderAgents.goPlusProviderLabel')}
          modelLabel={t('aiProviderAgents.goPlusModelLabel')}
          {...slot('go_plus')}
        />
        <ModelSlot
          providerLabel={t('aiProviderAgents.goDeepProviderLabel')}
          modelLabel={t('aiProviderAgents.goDeepModelLabel')}
          {...slot('go_deep')}
        />
      </AgentSection>
      <AgentSection
        title={t('aiProviderAgents.costCapSectionTitle')}
        hint={asksGemini(form) ? t('aiProviderAgents.costCapGeminiHint') : undefined}
      >
        <TextField
          label={t('aiProviderAgents.costCapLabel')}
          keyboardType="decimal-pad"
          inputMode="decimal"
          value={form.daily_cost_cap}
          onChangeText={(text) => change({ daily_cost_cap: keepAmount(text) })}
          trailing={
            <Txt color="textSecondary" style={styles.suffix}>
              {t('aiProviderAgents.costCapSuffix')}
            </Txt>
          }
          style={styles.field}
        />
        <Moved to={moved('daily_cost_cap') && (stored.daily_cost_cap || '—')} />
      </AgentSection>
      <AgentSection title={t('aiProviderAgents.resilienceSectionTitle')}>
        <NumberField
          label={t('aiProviderAgents.timeoutLabel')}
          hint={t('aiProviderAgents.timeoutHint')}
          unit={t('aiProviderAgents.timeoutSuffix')}
          maxDigits={6}
          value={form.timeout_ms}
          onChangeText={(timeout_ms) => change({ timeout_ms })}
          style={styles.field}
        />
        <Moved to={moved('timeout_ms') && (stored.timeout_ms || '—')} />
        <NumberField
          label={t('aiProviderAgents.maxRetriesLabel')}
          hint={t('aiProviderAgents.maxRetriesHint')}
          maxDigits={1}
          value={form.max_retries}
          onChangeText={(max_retries) => change({ max_retries })}
          style={styles.field}
        />
        <Moved to={moved('max_retries') && (stored.max_retries || '—')} />
      </AgentSection>
      <Feedback {...editor} saved={t('feedDistributionAgents.saveSuccess')} />
      <Button
        compact
        icon="save-outline"
        title={t('feedDistributionAgents.saveButton')}
        busy={editor.busy}
        disabled={switching.busy}
        onPress={editor.save}
      />
    </AgentCard>
  );
}

const styles = StyleSheet.create({
  field: { maxWidth: 320 },
  suffix: { paddingRight: 12 },
});
