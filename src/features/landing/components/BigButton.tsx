import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import type { LandingStyles } from '../landing-styles';

export function BigButton({
  title,
  secondary = false,
  onPress,
  styles,
}: {
  title: string;
  secondary?: boolean;
  onPress: () => void;
  styles: LandingStyles;
}) {
  return (
    <Tap
      aria-label={title}
      onPress={onPress}
      style={[styles.bigButton, !secondary && styles.bigButtonMain]}
    >
      <Txt size="lg" weight="bold" color={secondary ? 'primary' : 'primaryContrast'} center>
        {title}
      </Txt>
    </Tap>
  );
}
