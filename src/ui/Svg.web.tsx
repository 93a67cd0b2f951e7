import type { SVGProps } from 'react';

// Browsers draw SVG themselves, without the drawing library.
export const Svg = (props: SVGProps<SVGSVGElement>) => (
  <svg aria-hidden="true" style={{ flexShrink: 0 }} {...props} />
);
export const Path = (props: SVGProps<SVGPathElement>) => <path {...props} />;
