import { ChipRow } from '#/ui/ChipRow';
import { spacing } from '#/ui/tokens';

/** One value out of those that products have, or all. */
export function FilterRow({
  all,
  values,
  chosen,
  onChange,
  labelOf = (value) => value,
  keepsChosen = false,
  fill,
}: {
  all: string;
  values: string[];
  chosen: string | null;
  onChange: (value: string | null) => void;
  labelOf?: (value: string) => string;
  /** Without it, another press on the chosen one lets it go. */
  keepsChosen?: boolean;
  fill?: string | null;
}) {
  if (values.length === 0) return null;
  return (
    <ChipRow
      inset={spacing.md}
      fill={fill}
      active={chosen ?? ''}
      onChange={(value) =>
        onChange(value === '' || (value === chosen && !keepsChosen) ? null : value)
      }
      choices={[
        { key: '', label: all },
        ...values.map((value) => ({ key: value, label: labelOf(value) })),
      ]}
    />
  );
}
