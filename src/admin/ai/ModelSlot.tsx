/*
 * Lets staff pick a provider and then a model for one slot of an agent. The choice is not kept
 * here: `pair` comes in as one string, `readPair` splits it for display, and each press sends a
 * whole new pair through `onChange`. Changing the provider empties the model, so a model never
 * stays beside a provider that does not offer it. The price and the hints below the chips follow
 * from the same split pair.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import {
  AI_PROVIDERS,
  type AiProvider,
  GEMINI_MODELS,
  OPENAI_MODEL_PRICING,
} from '#/core/ai-models';
import { Txt } from '#/ui/Txt';
import { spacing } from '#/ui/tokens';
import { ChoiceChips } from '../kit/ChoiceChips';
import { Moved } from '../kit/editor-parts';
import { pairOf, readPair } from './agent-form';

const PROVIDER_TEXTS = {
  openai: 'aiProviderAgents.providerOpenai',
  gemini: 'aiProviderAgents.providerGemini',
} as const;

const MODELS: Record<AiProvider, string[]> = {
  openai: Object.keys(OPENAI_MODEL_PRICING),
  gemini: GEMINI_MODELS,
};

/** Who is asked in one case, and with which model. */
export function ModelSlot({
  providerLabel,
  isTitled,
  modelLabel,
  pair,
  movedTo,
  onChange,
}: {
  providerLabel: string;
  /** What stands above says already whose provider it is. */
  isTitled?: boolean;
  modelLabel: string;
  /**
   * Provider and model with one space between, as `pairOf` writes them: 'openai ' means that a
   * provider is chosen but no model yet.
   */
  pair: string;
  /** What somebody else made of it meanwhile. */
  movedTo: string | false;
  onChange: (pair: string) => void;
}) {
  const { t } = useTranslation('admin');
  const [provider, model] = readPair(pair);
  // The provider may be empty or a code that `MODELS` lacks. The lookup then gives undefined, and
  // the model chips are left out.
  const models = MODELS[provider as AiProvider] as string[] | undefined;
  // A stored model that is not in the price table gives undefined here, so the price line is left
  // out.
  const price = provider === 'openai' ? OPENAI_MODEL_PRICING[model] : undefined;
  return (
    <View style={styles.slot}>
      {!isTitled && (
        <Txt size="sm" weight="semibold">
          {providerLabel}
        </Txt>
      )}
      <ChoiceChips
        label={providerLabel}
        value={provider}
        choices={[
          { key: '', label: t('aiProviderAgents.providerNone') },
          ...AI_PROVIDERS.map((key) => ({ key, label: t(PROVIDER_TEXTS[key]) })),
        ]}
        onChange={(chosen) => onChange(pairOf(chosen, ''))}
      />
      <Txt size="sm" weight="semibold">
        {modelLabel}
      </Txt>
      {provider === '' && (
        <Txt size="sm" color="textSecondary">
          {t('aiProviderAgents.modelNeedsProviderHint')}
        </Txt>
      )}
      {models && (
        <ChoiceChips
          label={modelLabel}
          value={model}
          choices={models.map((key) => ({ key, label: key }))}
          onChange={(chosen) => onChange(pairOf(provider, chosen))}
          onAgain={() => onChange(pairOf(provider, ''))}
        />
      )}
      {price && (
        <Txt size="sm" color="textSecondary">
          {`${price.inputPerMillionUsd}$ / 1M entrée · ${price.outputPerMillionUsd}$ / 1M sortie`}
        </Txt>
      )}
      {provider === 'gemini' && model !== '' && (
        <Txt size="sm" color="textSecondary">
          {t('aiProviderAgents.geminiFreeHint')}
        </Txt>
      )}
      <Moved to={movedTo && (movedTo.trim() || t('aiProviderAgents.providerNone'))} />
    </View>
  );
}

const styles = StyleSheet.create({ slot: { gap: spacing.xs } });
