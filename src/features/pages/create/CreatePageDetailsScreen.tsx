import { useQuery } from '@tanstack/react-query';
import { Redirect, router, useFocusEffect, useLocalSearchParams } from 'expo-router';
import { useCallback, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet } from 'react-native';
import { humanizeValidationError } from '#/core/errors';
import { Button } from '#/ui/Button';
import { ErrorTooltip } from '#/ui/ErrorTooltip';
import { goBackOr } from '#/ui/navigation';
import { Screen } from '#/ui/Screen';
import { Tap } from '#/ui/Tap';
import { Txt } from '#/ui/Txt';
import { minTouchTarget } from '#/ui/tokens';
import { PageFields } from '../components/PageFields';
import type { PageCategory } from '../page-categories';
import { columnsOf, EMPTY_PAGE_FORM, formOf, inputOf } from '../page-form';
import { createPageSchema, pageCategorySchema } from '../page-schema';
import { HandleField } from './HandleField';
import { isNameTakenQuery, usePageCreationDraftStore } from './new-page';

const goBack = () => goBackOr('/(app)/(create)/page/category');

/** The step in which a new Page is described. */
export function CreatePageDetailsScreen() {
  const { category } = useLocalSearchParams<{ category?: string }>();
  const known = pageCategorySchema.safeParse(category);
  if (!known.success) return <Redirect href="/(app)/(create)/page/category" />;
  return <DetailsForm category={known.data} />;
}

function DetailsForm({ category }: { category: PageCategory }) {
  const { t } = useTranslation(['pages', 'common']);
  const { draft, setDraft } = usePageCreationDraftStore();
  // What was typed is still there after a creation that failed.
  const [form, setForm] = useState(draft ? formOf(columnsOf(draft)) : EMPTY_PAGE_FORM);
  const [handle, setHandle] = useState(draft?.handle ?? '');
  const [message, setMessage] = useState<string | null>(null);
  const [checkedName, setCheckedName] = useState('');
  const { data: taken, isFetching } = useQuery({
    ...isNameTakenQuery(checkedName),
    enabled: checkedName.length >= 2,
  });
  const isChecked = checkedName === form.name.trim();
  const isNameTaken = taken === true && isChecked;

  // Once the Page is there, the form begins anew.
  useFocusEffect(
    useCallback(() => {
      if (draft) return;
      setForm(EMPTY_PAGE_FORM);
      setHandle('');
      setMessage(null);
    }, [draft]),
  );

  const submit = () => {
    const page = createPageSchema.safeParse({ ...inputOf(form), handle: handle.trim(), category });
    if (!page.success) {
      const [failure] = page.error.issues;
      setMessage(
        failure?.message ? humanizeValidationError(failure.message) : t('createPage.requiredError'),
      );
      return;
    }
    setMessage(null);
    setDraft(page.data);
    router.push('/(app)/(create)/page/confirm');
  };
  return (
    <Screen
      title={t('createPage.title')}
      onBack={goBack}
      footer={
        <>
          <ErrorTooltip message={message} />
          <Button title={t('createPage.submitButton')} disabled={isNameTaken} onPress={submit} />
        </>
      }
    >
      <Tap onPress={goBack} style={styles.category}>
        <Txt size="sm" color="textSecondary">
          {`${t('createPage.categoryChosenLabel')}: ${t(`createPage.categories.${category}`)} · `}
          <Txt size="sm" weight="semibold" color="primary">
            {t('createPage.changeCategoryLink')}
          </Txt>
        </Txt>
      </Tap>
      <PageFields
        isNew
        form={form}
        onChange={(change) => setForm((typed) => ({ ...typed, ...change }))}
        onLeaveName={() => setCheckedName(form.name.trim())}
        nameError={isNameTaken ? t('createPage.nameTakenError') : null}
        isCheckingName={isFetching && isChecked}
      >
        <HandleField value={handle} onChange={setHandle} />
      </PageFields>
    </Screen>
  );
}

const styles = StyleSheet.create({
  category: { minHeight: minTouchTarget, justifyContent: 'center' },
});
