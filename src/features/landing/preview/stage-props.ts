import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import type { Track } from './track';

export interface StageProps {
  /** Milliseconds until the play begins anew. */
  period: number;
  loop: boolean;
  /** The moment shown to those who asked for less movement. */
  still: number;
  children: ReactNode;
}

export interface ActorProps {
  opacity?: Track;
  scale?: Track;
  scaleX?: Track;
  /** Points. */
  translateX?: Track;
  /** Points. */
  translateY?: Track;
  /** Degrees. */
  rotate?: Track;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}
