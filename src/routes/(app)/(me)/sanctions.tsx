export { MySanctionsScreen as default } from '#/features/moderation/MySanctionsScreen';
