/*
 * A button that copies its text and then swaps icon and title for a short while. One counter
 * drives it: above zero means "just copied", and an effect sets it back.
 */
import { useEffect, useState } from 'react';
import { copyText } from '#/platform/clipboard';
import { Button } from './Button';

const COPIED_MS = 2000;

/** Copies a text, and says for a moment that it did. */
export function CopyButton({
  text,
  title,
  copiedTitle,
  compact,
}: {
  text: string;
  title: string;
  copiedTitle: string;
  compact?: boolean;
}) {
  const [copies, setCopies] = useState(0);
  useEffect(() => {
    if (copies === 0) return;
    const timer = setTimeout(() => setCopies(0), COPIED_MS);
    return () => clearTimeout(timer);
  }, [copies]);
  const copy = async () => {
    // The count rises only once the copy has resolved; a rejected one leaves the title as it was.
    await copyText(text);
    // Counting, rather than a boolean, makes a second press rerun the effect, which restarts the
    // full 2000 ms.
    setCopies((count) => count + 1);
  };
  return (
    <Button
      compact={compact}
      kind="secondary"
      icon={copies > 0 ? 'checkmark' : 'copy-outline'}
      title={copies > 0 ? copiedTitle : title}
      aria-live="polite"
      onPress={copy}
    />
  );
}
