import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Button } from './Button';

/**
 * The first of many rows in a page that scrolls as a whole, and the way to more of them: hundreds at once
 * would slow down a cheap phone.
 */
export function InSteps<T>({
  items,
  step,
  children,
}: {
  items: readonly T[];
  step: number;
  children: (item: T) => ReactNode;
}) {
  const { t } = useTranslation('common');
  const [shown, setShown] = useState(step);
  return (
    <>
      {items.slice(0, shown).map(children)}
      {items.length > shown && (
        <Button
          compact
          kind="ghost"
          title={t('expandableText.showMore')}
          onPress={() => setShown(shown + step)}
        />
      )}
    </>
  );
}
