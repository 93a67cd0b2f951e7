import { useQuery } from '@tanstack/react-query';
import { router } from 'expo-router';
import { useTranslation } from 'react-i18next';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { Loaded } from '#/ui/Loaded';
import { LoadingState } from '#/ui/states';
import { Txt } from '#/ui/Txt';
import { Pill, SectionHeader } from '../kit/dashboard-kit';
import { CasePictures } from './CasePictures';
import { type Content, type ContentType, contentQuery } from './cases';

/** Opens what staff judge where members see it. */
export function showContent({ type, id }: NonNullable<Content['shownOn']>) {
  if (type === 'post') router.push({ pathname: '/(app)/(feed)/post/[id]', params: { id } });
  else router.push({ pathname: '/(app)/produit/[id]', params: { id } });
}

/** What was reported, as it was published; below a comment, the post that it stands under. */
export function ContentCard({
  type,
  id,
  title,
}: {
  type: ContentType;
  id: string;
  title?: string;
}) {
  const { t } = useTranslation('admin');
  const query = useQuery(contentQuery(type, id));
  const texts = `moderationCase.${type}Context` as const;
  const postId = query.data?.postId;
  return (
    <>
      <Card>
        {title && <SectionHeader title={title} />}
        <Loaded query={query} loading={<LoadingState label={t(`${texts}.loading`)} />}>
          {(content) =>
            content ? (
              <>
                <Txt size="sm" color="textSecondary">
                  {authorLine(type, content)}
                </Txt>
                <CasePictures urls={content.pictures} />
                {content.heading && <Txt weight="semibold">{content.heading}</Txt>}
                {content.text !== undefined && <Txt selectable>{content.text || noText(type)}</Txt>}
                {content.shownOn && !content.isRemoved && (
                  <Button
                    compact
                    kind="secondary"
                    title={t(
                      type === 'product'
                        ? 'moderationCase.productContext.viewProductButton'
                        : 'moderationCase.postContext.viewPostButton',
                    )}
                    onPress={() => showContent(content.shownOn!)}
                  />
                )}
                {content.isRemoved && <Pill tone="danger" label={t(`${texts}.alreadyRemoved`)} />}
              </>
            ) : (
              <Txt color="textSecondary">{t(`${texts}.notFound`)}</Txt>
            )
          }
        </Loaded>
      </Card>
      {postId && <ContentCard type="post" id={postId} title={t('targetTypes.post')} />}
    </>
  );

  function authorLine(of: ContentType, { isPage, name, handle }: Content) {
    const who = { name: name ?? '—', handle: handle ?? '—' };
    if (of === 'product') return t('moderationCase.productContext.shop', who);
    return t(`moderationCase.postContext.${isPage ? 'authorPage' : 'authorAccount'}`, who);
  }

  function noText(of: ContentType) {
    return of === 'product' ? '' : t(`moderationCase.${of}Context.noBody`);
  }
}
