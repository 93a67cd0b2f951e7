import type { PressableProps } from 'react-native';

/** What else counts as a long press: on phones nothing, their screen readers have it as an action. */
export const alsoLongPress = (_press: PressableProps): object => ({});
