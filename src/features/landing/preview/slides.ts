/*
 * Describes the slides the carousel can show and lists those for sign-in. A slide is either a
 * scene component or a picture, told apart by `kind`.
 */
import type { ComponentType } from 'react';
import { AnimationDev001Scene, SEARCH_TO_SHOP_PERIOD } from './AnimationDev001Scene';
import { AnimationDev002Scene, AnimationDev003Scene } from './scan-scenes';
import { SCAN_PERIOD } from './scan-script';

interface SceneSlide {
  kind: 'scene';
  // biome-ignore lint/suspicious/noExplicitAny: scenes take properties of their own
  Scene: ComponentType<any>;
  /**
   * Spread after `active` and `loop`, so a property of the same name here overrides the
   * carousel's.
   */
  sceneProps?: Record<string, unknown>;
}

interface ImageSlide {
  kind: 'image';
  source: number | string;
}

export type PreviewSlide = (SceneSlide | ImageSlide) & {
  /**
   * Serves as the key of both scene and dot, so it must be unique within a list.
   */
  id: string;
  /** Milliseconds until the next slide. */
  durationMs?: number;
};

export const animationDev001Slide: PreviewSlide = {
  id: 'AnimationDev001',
  kind: 'scene',
  Scene: AnimationDev001Scene,
  durationMs: SEARCH_TO_SHOP_PERIOD,
};

/**
 * Staying for exactly one period lets the scene play through once before the carousel fades it
 * out.
 */
export const animationDev002Slide: PreviewSlide = {
  id: 'AnimationDev002',
  kind: 'scene',
  Scene: AnimationDev002Scene,
  durationMs: SCAN_PERIOD,
};

export const animationDev003Slide: PreviewSlide = {
  id: 'AnimationDev003',
  kind: 'scene',
  Scene: AnimationDev003Scene,
  durationMs: SCAN_PERIOD,
};

export const signinPreviewSlides = [animationDev003Slide, animationDev001Slide];
