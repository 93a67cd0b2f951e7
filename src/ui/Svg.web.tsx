import type { SVGProps } from 'react';

// Browsers draw SVG themselves, without the drawing library.
export const Svg = (props: SVGProps<SVGSVGElement>) => (
  <svg aria-hidden="true" style={{ flexShrink: 0 }} {...props} />
);
export const Path = (props: SVGProps<SVGPathElement>) => <path {...props} />;

/** A drawing that came as text: as a picture, in which no script runs. */
export const SvgDocument = ({ xml, size }: { xml: string; size: number }) => (
  <img
    alt=""
    width={size}
    height={size}
    src={`data:image/svg+xml;charset=utf-8,${encodeURIComponent(xml)}`}
  />
);
