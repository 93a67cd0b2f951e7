import type { ComponentType } from 'react';
import { loadConsoleTexts, loadScreenTexts } from '#/i18n';
import { loadAllIcons } from '#/platform/icon-font';
import { deferScreen } from '#/shell/deferred-screen';

type Screens = typeof import('./screens');

let screens: Screens | undefined;

async function loadConsole(): Promise<Screens> {
  const [loaded] = await Promise.all([
    import('./screens'),
    loadScreenTexts(),
    loadConsoleTexts(),
    loadAllIcons(),
  ]);
  screens = loaded;
  return loaded;
}

/**
 * A screen of the console, by its name in `screens.ts`. All of them come together, with their texts, as
 * the first one opens: what they share would otherwise be loaded by every member.
 */
export const consoleScreen = <Name extends keyof Screens>(name: Name) =>
  deferScreen(
    async () => ({ default: (await loadConsole())[name] as ComponentType<object> }),
    () => screens?.[name] as ComponentType<object> | undefined,
  ) as Screens[Name];
