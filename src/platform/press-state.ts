import type { PressableProps } from 'react-native';

/** How a control that can be pressed tells its state: phones take it as it is given. */
export const pressState = (press: PressableProps): PressableProps => press;
