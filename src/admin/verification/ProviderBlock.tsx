/*
 * Shows what an outside identity check found for a request. `readDecision` turns the stored
 * decision into a view, which feeds the warnings and the cards of the single checks, while the
 * last card can show the decision as raw text. Archived documents are loaded on demand from one
 * card but kept in the block above it, because the photos of other cards draw on them. Parts
 * missing from the decision leave out their card, so a partial result still shows what it has.
 */
import { useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, View } from 'react-native';
import { errorText } from '#/core/errors';
import {
  type DecisionView,
  distanceOf,
  factOf,
  type IdentityDocumentType,
  photoAddress,
  readDecision,
  scoreOf,
} from '#/features/verification/decision';
import { Button } from '#/ui/Button';
import { Card } from '#/ui/Card';
import { Icon } from '#/ui/Icon';
import { BulletItem } from '#/ui/list-items';
import { Txt } from '#/ui/Txt';
import { useColors } from '#/ui/theme';
import { iconSize, spacing } from '#/ui/tokens';
import { useAction } from '#/ui/use-action';
import { SectionHeader } from '../kit/dashboard-kit';
import { FieldList } from '../kit/FieldList';
import { OpenPapers } from './OpenPapers';
import { PaperPhoto } from './PaperPhoto';
import { type ArchivedDocuments, type IdentityVerificationReview, openDocuments } from './requests';

/** What the outside service found about somebody's papers. */
export function ProviderBlock({
  requestId,
  request,
}: {
  requestId: string;
  request: IdentityVerificationReview['request'];
}) {
  const { t } = useTranslation('admin', { keyPrefix: 'verificationRequest' });
  const { providerDecision: decision, status } = request;
  // Read again only when the decision itself changes, not when documents are loaded.
  const view = useMemo(() => readDecision(decision), [decision]);
  // Null until documents have been loaded; after that, each load replaces the whole set.
  const [archived, setArchived] = useState<ArchivedDocuments | null>(null);
  // An archived copy wins over the address in the decision, type by type. If the archive holds
  // only `ID_FRONT`, the front comes from there and the portrait still from the decision. Before
  // anything is loaded, the addresses in the decision are used.
  const photo = (docType: IdentityDocumentType, label: string) => ({
    label,
    uri: archived?.[docType] ?? photoAddress(view, docType),
  });
  return (
    <>
      {view.hasAnything && (
        <DocumentsCard requestId={requestId} isLoaded={archived !== null} onLoad={setArchived} />
      )}
      <WarningsCard warnings={view.warnings} />
      <Checks view={view} photo={photo} />
      <RawCard
        decision={decision}
        isUnknown={!view.hasAnything}
        isAwaited={['PENDING', 'AUTHORIZED', 'IN_PROGRESS'].includes(status)}
      />
      <Txt size="sm" color="textSecondary" style={styles.notice}>
        {t('providerNotice')}
      </Txt>
    </>
  );
}

function DocumentsCard({
  requestId,
  isLoaded,
  onLoad,
}: {
  requestId: string;
  /**
   * Comes from the parent, which holds the documents; here it only turns the button into a reload
   * and allows the confirmation line.
   */
  isLoaded: boolean;
  onLoad: (documents: ArchivedDocuments) => void;
}) {
  const { t } = useTranslation('admin', { keyPrefix: 'verificationRequest' });
  // The parent gets the documents only after success, so a failed reload keeps the earlier ones.
  // The confirmation is hidden while an error is shown, even though those documents are still
  // there.
  const open = useAction(async () => onLoad(await openDocuments(requestId)), {
    // Hands `errorText` a fallback: the error's own message, or the fixed code when that message
    // is empty.
    describe: (error) => errorText(error, (error as Error).message || 'ERR-VERIF-000'),
  });
  return (
    <Card>
      <OpenPapers
        title={t(isLoaded ? 'reloadDocumentsButton' : 'loadDocumentsButton')}
        hint={t('loadDocumentsHint')}
        open={open}
      />
      {isLoaded && !open.error && <Txt size="sm">{t('documentsLoaded')}</Txt>}
    </Card>
  );
}

/**
 * Each warning shows its short description, else the long one, else a generic sentence, so that a
 * warning without usable text is still listed. Positions serve as keys, which is enough because
 * the rows hold no state.
 */
function WarningsCard({ warnings }: Pick<DecisionView, 'warnings'>) {
  const colors = useColors();
  const { t } = useTranslation('admin', { keyPrefix: 'verificationRequest' });
  if (warnings.length === 0) return null;
  return (
    <Card style={{ borderColor: colors.warning }}>
      <View style={styles.warnings}>
        <Icon name="warning" size={iconSize.md} color={colors.warning} />
        <Txt heading={2} weight="bold" style={styles.fill}>
          {t('providerWarningsTitle')}
        </Txt>
      </View>
      {warnings.map((warning, place) => (
        <BulletItem key={place}>
          <Txt>
            {factOf(warning.short_description) ??
              factOf(warning.long_description) ??
              t('providerWarningGeneric')}
          </Txt>
        </BulletItem>
      ))}
    </Card>
  );
}

/**
 * The keys must match the service's spelling exactly, capitals and space included: `In Review` is
 * found, `in review` is not.
 */
const STATUSES = {
  Approved: 'providerStatusApproved',
  Declined: 'providerStatusDeclined',
  'In Review': 'providerStatusInReview',
} as const;

interface Photo {
  label: string;
  /**
   * May be null; `PaperPhoto` then draws its placeholder, so a missing picture keeps its labelled
   * place in the row.
   */
  uri: string | null;
}

/**
 * Each check has its own card, drawn only if the view holds that check. The location joins city
 * and country but drops a missing part first: no city and the country `France` give `France`,
 * without a stray comma. `photo` comes from the parent, so nothing here depends on whether a
 * picture is archived.
 */
function Checks({
  view: { idv, faceMatch, liveness, ipAnalysis },
  photo,
}: {
  view: DecisionView;
  photo: (docType: IdentityDocumentType, label: string) => Photo;
}) {
  const { t } = useTranslation('admin', { keyPrefix: 'verificationRequest' });
  // `Approved` is shown translated. A status outside `STATUSES` is shown as the service wrote it,
  // and one that `factOf` turns into null stays null.
  const statusOf = (check: { status?: unknown }) => {
    const status = factOf(check.status);
    // The cast is for the type checker alone; the lookup can miss, and the next line relies on
    // getting undefined then.
    const known = STATUSES[status as keyof typeof STATUSES];
    return { label: t('providerStatus'), value: known ? t(known) : status };
  };
  // Keeps its line even when the value is null, unlike `known`, which returns a list of one field
  // or none to be spread among the others.
  const field = (label: string, value: unknown) => ({ label, value: factOf(value) });
  /** A line only where there is something to tell. */
  const known = (label: string, value: unknown) =>
    factOf(value) === null ? [] : [field(label, value)];
  return (
    <>
      {idv && (
        <CheckCard
          title={t('providerDocumentTitle')}
          photos={[
            photo('PORTRAIT', t('providerPortrait')),
            photo('ID_FRONT', t('providerDocumentFront')),
            photo('ID_BACK', t('providerDocumentBack')),
          ]}
          fields={[
            field(t('providerFullName'), idv.full_name),
            field(t('providerDateOfBirth'), idv.date_of_birth),
            field(t('providerDocumentType'), idv.document_type),
            field(t('providerDocumentNumber'), idv.document_number),
            field(t('providerNationality'), idv.nationality),
            field(t('providerIssuingCountry'), idv.issuing_state_name),
            field(t('providerExpiresOn'), idv.expiration_date),
            ...known(t('providerAddress'), idv.formatted_address),
            statusOf(idv),
          ]}
        />
      )}
      {faceMatch && (
        <CheckCard
          title={t('providerFaceMatchTitle')}
          photos={[
            photo('FACE_SOURCE', t('providerFaceReference')),
            photo('FACE_TARGET', t('providerFaceLive')),
          ]}
          fields={[field(t('providerScore'), scoreOf(faceMatch.score)), statusOf(faceMatch)]}
        />
      )}
      {liveness && (
        <CheckCard
          title={t('providerLivenessTitle')}
          fields={[
            field(t('providerScore'), scoreOf(liveness.score)),
            ...known(t('providerMethod'), liveness.method),
            statusOf(liveness),
          ]}
        />
      )}
      {ipAnalysis && (
        <CheckCard
          title={t('providerIpTitle')}
          fields={[
            field(
              t('providerLocation'),
              [ipAnalysis.ip_city, ipAnalysis.ip_country].map(factOf).filter(Boolean).join(', '),
            ),
            ...known(t('providerIsp'), ipAnalysis.isp),
            ...known(
              t('providerDistanceFromDocument'),
              distanceOf(ipAnalysis.distance_from_id_document),
            ),
            field(
              t('providerVpnOrTor'),
              t(ipAnalysis.is_vpn_or_tor === true ? 'providerYes' : 'providerNo'),
            ),
            statusOf(ipAnalysis),
          ]}
        />
      )}
    </>
  );
}

/**
 * The label of a photo is also its key, so the labels within one card must differ.
 */
function CheckCard({
  title,
  photos = [],
  fields,
}: {
  title: string;
  /**
   * Left out by the checks without pictures; the empty default then drops the row of photos.
   */
  photos?: Photo[];
  fields: { label: string; value: string | null }[];
}) {
  return (
    <Card>
      <SectionHeader title={title} />
      {photos.length > 0 && (
        <View style={styles.photos}>
          {photos.map((photo) => (
            <PaperPhoto key={photo.label} {...photo} />
          ))}
        </View>
      )}
      <FieldList fields={fields} />
    </Card>
  );
}

/**
 * Has three cases: no decision gives a sentence saying why, a recognised one stays folded until
 * asked for, and an unrecognised one is spelled out at once with a note about its format.
 */
function RawCard({
  decision,
  isUnknown,
  isAwaited,
}: {
  decision: object | null;
  /** Nothing of it was recognised: then only the raw text tells. */
  isUnknown: boolean;
  /**
   * Matters only without a decision: a request IN_PROGRESS then reads as pending, while one
   * already APPROVED reads as having no decision available.
   */
  isAwaited: boolean;
}) {
  const { t } = useTranslation('admin', { keyPrefix: 'verificationRequest' });
  // The decision is turned into text only while it is shown, so a folded card doesn't format it on
  // each render.
  const [isOpen, setOpen] = useState(false);
  return (
    <Card>
      <SectionHeader title={t('providerDecisionTitle')} />
      {decision ? (
        <>
          {isUnknown && <Txt>{t('providerUnrecognizedFormat')}</Txt>}
          <Button
            compact
            kind="ghost"
            icon={isOpen ? 'chevron-up' : 'chevron-down'}
            title={t('providerRawToggle')}
            aria-expanded={isOpen || isUnknown}
            onPress={() => setOpen(!isOpen)}
            style={styles.toggle}
          />
          {(isOpen || isUnknown) && (
            <Txt size="xs" selectable style={styles.raw}>
              {JSON.stringify(decision, null, 2)}
            </Txt>
          )}
        </>
      ) : (
        <Txt color="textSecondary">
          {t(isAwaited ? 'providerDecisionPending' : 'providerDecisionUnavailable')}
        </Txt>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  photos: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  warnings: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  fill: { flex: 1 },
  toggle: { alignSelf: 'flex-start' },
  raw: { fontFamily: 'monospace' },
  notice: { fontStyle: 'italic' },
});
