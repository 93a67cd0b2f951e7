import { ChipRow } from '#/ui/ChipRow';
import { spacing } from '#/ui/tokens';

/** One value out of those that products have, or all. A press on the chosen one lets it go. */
export function FilterRow({
  all,
  values,
  chosen,
  onChange,
  labelOf = (value) => value,
  fill,
}: {
  all: string;
  values: string[];
  chosen: string | null;
  onChange: (value: string | null) => void;
  labelOf?: (value: string) => string;
  fill?: string | null;
}) {
  if (values.length === 0) return null;
  return (
    <ChipRow
      inset={spacing.md}
      fill={fill}
      active={chosen ?? ''}
      onChange={(value) => onChange(value === '' || value === chosen ? null : value)}
      choices={[
        { key: '', label: all },
        ...values.map((value) => ({ key: value, label: labelOf(value) })),
      ]}
    />
  );
}
