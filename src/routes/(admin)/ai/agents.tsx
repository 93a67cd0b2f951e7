/*
 * Shows the placeholder screen, titled for AI agents in both languages.
 */
import { UnbuiltScreen } from '#/ui/ScreenPlaceholder';

export default function Route() {
  return <UnbuiltScreen fr="Agents IA" en="AI agents" />;
}
