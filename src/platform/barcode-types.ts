import type { StyleProp, ViewStyle } from 'react-native';

export interface BarcodeCameraProps {
  /** Called with the text of each code that comes into view, again and again. */
  onRead: (text: string) => void;
  /** Called when the camera can't be opened. */
  onFail: () => void;
  style?: StyleProp<ViewStyle>;
}

export interface CameraAccess {
  /** Undefined until it is known. */
  granted?: boolean;
  ask: () => void;
}
