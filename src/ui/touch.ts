import type { ViewStyle } from 'react-native';
import { minTouchTarget } from './tokens';

/** For a text button: a one-line label still has a whole finger's height. */
export const centeredTouchTarget: ViewStyle = {
  minHeight: minTouchTarget,
  justifyContent: 'center',
};
