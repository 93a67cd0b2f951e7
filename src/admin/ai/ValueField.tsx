import { useState } from 'react';
import { NumberField } from '#/ui/NumberField';

/** A number that takes effect while it is typed. Once the field is left, it shows what became of it. */
export function ValueField({
  label,
  hint,
  unit,
  maxDigits,
  value,
  width,
  onChange,
}: {
  label: string;
  hint?: string;
  unit: string;
  maxDigits: number;
  value: number;
  width?: number;
  /** Null for an empty field. */
  onChange: (value: number | null) => void;
}) {
  const [typed, setTyped] = useState<string>();
  return (
    <NumberField
      label={label}
      hideLabel={!hint}
      hint={hint}
      unit={unit}
      maxDigits={maxDigits}
      selectTextOnFocus
      value={typed ?? String(value)}
      onChangeText={(text) => {
        setTyped(text);
        onChange(text === '' ? null : Number(text));
      }}
      onBlur={() => setTyped(undefined)}
      style={{ width, maxWidth: 320 }}
    />
  );
}
