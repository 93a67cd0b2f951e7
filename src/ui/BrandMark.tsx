import { Path, Svg } from './Svg';
import { useColors } from './theme';

const PETAL =
  'M512 236C592 236 640 300 640 366C640 440 580 486 512 486C444 486 384 440 384 366C384 300 432 236 512 236Z';
const DROP =
  'M512 400C548 450 590 492 590 540C590 584 555 618 512 618C469 618 434 584 434 540C434 492 476 450 512 400Z';

/** The brand's flower around a drop, as on the app's icon. Decorative: the name stands beside it. */
export function BrandMark({ size = 72 }: { size?: number }) {
  const { primary, background } = useColors();
  return (
    <Svg width={size} height={size} viewBox="232 217 560 560">
      {[0, 72, 144, 216, 288].map((angle) => (
        <Path
          key={angle}
          d={PETAL}
          fill={primary}
          fillOpacity={0.92}
          transform={`rotate(${angle} 512 512)`}
        />
      ))}
      <Path d={DROP} fill={background} />
    </Svg>
  );
}
