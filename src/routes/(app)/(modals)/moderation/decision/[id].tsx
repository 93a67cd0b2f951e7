export { ModerationDecisionScreen as default } from '#/features/moderation/DecisionScreen';
