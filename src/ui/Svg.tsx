import { SvgXml } from 'react-native-svg';

export { Path, Svg } from 'react-native-svg';

/** A drawing that came as text. */
export const SvgDocument = ({ xml, size }: { xml: string; size: number }) => (
  <SvgXml xml={xml} width={size} height={size} />
);
