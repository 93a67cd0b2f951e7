import { PlannedScreen, type ScreenCode } from '#/ui/ScreenPlaceholder';

/** Stands for a screen that is announced, with its title and description from the register of screens. */
export const planned = (code: ScreenCode) => () => <PlannedScreen code={code} />;
