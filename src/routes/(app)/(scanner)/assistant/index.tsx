export { AssistantHomeScreen as default } from '#/features/assistant/AssistantHomeScreen';
