import { PlannedScreen, UnbuiltScreen } from '#/ui/ScreenPlaceholder';

/** Stands in for a screen of the console that is not built yet. */
export const unbuilt = (fr: string, en: string) => () => <UnbuiltScreen fr={fr} en={en} />;

/** The same, with the title and the description of the register of screens. */
export const planned = (code: string) => () => <PlannedScreen code={code} />;
