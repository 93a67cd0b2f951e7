export { AssistantPacksScreen as default } from '#/features/assistant/AssistantPacksScreen';
