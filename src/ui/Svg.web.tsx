import type { SVGProps } from 'react';

// A browser draws these by itself, so its visitors need not load the drawing library.
export const Svg = (props: SVGProps<SVGSVGElement>) => (
  <svg aria-hidden="true" style={{ flexShrink: 0 }} {...props} />
);
export const Path = (props: SVGProps<SVGPathElement>) => <path {...props} />;
