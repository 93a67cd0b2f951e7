import { PlannedScreen } from '#/ui/ScreenPlaceholder';

/** Stands for a screen that is announced, with its title and description from the register of screens. */
export const planned = (code: string) => () => <PlannedScreen code={code} />;
