export { ContentRulesScreen as default } from '#/features/support/ContentRulesScreen';
