import {
  AuthRetryableFetchError,
  FunctionsFetchError,
  FunctionsHttpError,
} from '@supabase/supabase-js';
import { onlineManager } from '@tanstack/react-query';
import i18next from 'i18next';
import { expect, test } from 'vitest';
import {
  classifySupabaseError,
  errorText,
  extractFunctionErrorMessage,
  humanizeValidationError,
  unwrap,
  unwrapFunction,
} from './errors';

/** What each code means, in the order in which the rules are tried. */
const CODES: [area: string, meanings: string][] = [
  [
    'ERR-MOD-',
    '037 cannotSanctionSelf, 038 alreadySanctioned, 040 alreadyDeleted, 041 cannotLiftDeletion',
  ],
  ['ERR-ADMIN-', '083 targetSuspended'],
  [
    'ERR-PAGES-',
    '033 invalidFollowCode, 060 followCodeLimitReached, 061 followCodeLimitReachedMax, 062 followCodeRateLimited, 063 followCodeNotFound, 064 followCodeSuspended, 065 followCodeLabelInvalid, 071 followCodeCustomRequiresBusiness, 072 followCodeCustomInvalidFormat, 073 pageNameReservedTerm, 074 pageHandleReservedTerm, 075 followCodeReservedTerm, 076 followCodeAlreadyTaken',
  ],
  [
    'ERR-PROMO-',
    '001 promoCodeInvalid, 002 promoDiscountInvalid, 003 promoTargetInvalid, 004 promoDatesInvalid, 005 promoEndPast, 006 promoCodeExists, 007 promoNotFound, 008 promoRateLimited, 009 promoExpiredActive, 010 promoNotPermitted, 011 promoLimitReached, 012 promoLimitReachedMax, 013 promoSuspended',
  ],
  [
    'ERR-CATALOG-',
    '001 catalogProductLimitReached, 002 catalogProductLimitReachedMax, 003 catalogRangeLimitReached, 004 catalogRangeLimitReachedMax',
  ],
  [
    'ERR-LIMIT-',
    '001 tierLimitNotPermitted, 002 tierLimitUnknown, 003 tierLimitValueInvalid, 004 tierLimitOrderInvalid',
  ],
  [
    'ERR-SETTING-',
    '001 platformSettingNotPermitted, 002 platformSettingUnknown, 003 platformSettingValueInvalid, 004 platformSettingCrossInvalid',
  ],
  [
    'ERR-VERSION-',
    '001 versionNotPermitted, 002 versionPlatformUnknown, 003 versionInvalid, 004 versionMinAboveLatest, 005 versionStoreUrlInvalid',
  ],
  [
    'ERR-AI-ADMIN-',
    '001 aiAgentNotPermitted, 002 aiAgentUnknown, 003 aiAgentCostCapInvalid, 004 aiAgentTimeoutInvalid, 005 aiAgentMaxRetriesInvalid, 006 aiAgentModelInvalid, 007 aiAgentQualityOverrideIncomplete',
  ],
  [
    'ERR-AI-PROMPT-',
    '001 aiPromptNotPermitted, 002 aiPromptAgentUnknown, 003 aiPromptContentInvalid, 004 aiPromptVersionUnknown, 005 aiPromptCannotDeleteActive',
  ],
  [
    'ERR-BRAND-DIR-',
    '002 brandDirectoryNotPermitted, 004 brandDirectoryInvalidBrand, 005 brandDirectoryDomainCount, 006 brandDirectoryInvalidDomain, 001 brandDirectoryNotFound, 003 brandDirectoryNotFound, 007 brandDirectoryNotFound, 008 brandDirectoryNotFound',
  ],
  ['ERR-IDENTITY-', '048 handleNeedsLetter'],
  ['ERR-PAGES-', '078 handleNeedsLetter'],
  ['ERR-SIGNUP-', '006 emailPlusAlias, 007 emailMailboxAlreadyUsed'],
  [
    'ERR-PAGES-',
    '040 pageLimitReachedFree, 041 pageLimitReachedPremium, 042 pageManagementQuotaReached, 043 alreadyPageMember, 066 teamQuotaReached, 067 teamQuotaReachedMax, 068 teamQuotaViewNotPermitted',
  ],
  [
    'ERR-MESSAGING-',
    '001 messageTooLong, 002 messageEmpty, 006 invalidMessageSource, 007 invalidMessageSource',
  ],
  [
    'ERR-CART-',
    '011 cannotOrderOwnShop, 012 variantNotOfProduct, 013 contactNameInvalid, 014 deliveryNoteTooLong, 001 quantityInvalid, 015 productUnavailable, 016 tooManyRequestsToShop',
  ],
  ['ERR-RATE-', '001 tooManyActions'],
  ['ERR-CART-', '017 mixedCurrencies, 018 cartEmpty, 019 promoNoLongerValid, 020 cartTotalChanged'],
  [
    'ERR-PAY-',
    '002 payInvalidPhone, 007 payNotAuthorizedForPage, 008 payInvalidTier, 009 payTooManyRequests, 001 payGatewayUnavailable, 003 payAmountRejected, 019 payMethodNotAvailable',
  ],
  ['ERR-BILLING-', '001 cancelNothingToCancel'],
  ['ERR-ADMIN-', '070 permissionDenied, 071 permissionDenied'],
  ['ERR-MOD-', '030 imageNotVerified, 031 notFound, 032 notFound, 033 notFound'],
  [
    'ERR-IDENTITY-',
    '023 phoneChangeForbidden, 024 emailChangeForbidden, 041 emailVerificationForbidden, 042 termsConsentForbidden, 049 reauthRequired, 043 ageConfirmationRequired, 044 ageConfirmationForbidden',
  ],
  ['ERR-SIGNUP-', '001 disposableEmailDomain, 002 retiredIdentifier, 003 declaredPhoneRequired'],
  ['ERR-EMAILSEC-', '001 permissionDenied, 002 invalidDomainFormat'],
  ['ERR-GATE-', '001 verificationRequired, 002 permissionDenied, 003 unknownAction'],
  ['ERR-SEGMENT-', '001 permissionDenied, 002 unknownAction, 003 notFound'],
  [
    'ERR-GIFT-',
    '001 permissionDenied, 002 unknownAction, 003 unknownAction, 004 unknownAction, 005 unknownAction, 007 unknownAction',
  ],
  ['ERR-ADMIN-', '090 unknownAction'],
  ['ERR-GIFT-', '006 notFound'],
  [
    'ERR-GATE-',
    '010 permissionDenied, 011 reservedTermInvalid, 012 reservedTermTooShort, 013 notFound',
  ],
  ['ERR-AUTH-', '020 tooManyLoginAttempts'],
  ['ERR-SUPPORT-', '001 accountInactive, 007 supportTooManyRequests, 008 permissionDenied'],
  [
    'ERR-VERIF-',
    '004 verificationAlreadyPending, 005 verificationLevelAlreadyVerified, 006 supportTooManyRequests, 019 verificationReasonRequired, 022 verificationReasonTooLong, 046 verificationNotAuthorizedYet, 030 verificationLevelAlreadyVerified, 031 verificationSubscriptionRequired, 032 verificationPreviousLevelRequired, 035 verificationPhoneNotConfirmed, 036 verificationSubscriptionLapsedAuthorize, 050 verificationSubscriptionLapsedClaim, 110 verificationManualOnly, 111 verificationNoRequestToComplete, 112 verificationEvidenceRequired, 113 verificationEvidenceLimit, 094 verificationEvidenceTooLarge, 096 verificationEvidenceFormat, 114 verificationNoEvidenceToApprove',
  ],
  [
    'ERR-SCANNER-',
    '050 scannerAiUnavailable, 051 scannerAiQuotaReached, 052 scannerAiContentRejected, 056 scannerTooManyFailures, 058 scannerAnalysisInProgress',
  ],
  [
    'ERR-CREDIT-',
    '001 scannerCreditsInsufficient, 002 permissionDenied, 003 scannerCreditActionUnknown, 004 scannerCreditValueInvalid, 005 scannerCreditPackCodeInvalid, 006 scannerCreditPlanUnknown, 007 creditPurchaseInvalidRequest, 008 payNotAuthorizedForPage, 009 creditPackInvalid, 010 payTooManyRequests, 011 creditPurchaseKeyReused, 013 scannerCreditPackReservedPrefix, 014 scannerCreditActionUnknown, 015 scannerQualityInvalid',
  ],
  ['ERR-SCANNER-', '055 scannerQualityInvalid'],
  ['ERR-CREDIT-', '016 scannerCreditPacksSubscribersOnly, 017 permissionDenied'],
  [
    'ERR-SCANPASS-',
    '001 payPerUsePriceInvalid, 002 scanPassUnavailable, 004 scanPayPerUseUnavailable, 005 scanPassPaymentNotFound, 006 payPerUsePriceTooLow',
  ],
  [
    'ERR-SHARE-',
    '001 scanShareConsentRequired, 002 scanShareNotFound, 006 scanShareNotFound, 003 scanShareNotShareable, 004 scanShareInvalidSettings, 005 scanShareAlreadyExists',
  ],
  [
    'ERR-ASSIST-',
    '001 assistantUnavailable, 003 assistantUnavailable, 002 assistantQuestionInvalid, 004 assistantClosed, 005 assistantQuotaReached, 006 assistantConversationFull, 007 assistantContextUnavailable, 008 assistantContextUnavailable, 010 assistantBusy, 033 payPerUsePriceTooLow, 035 assistantPackUnavailable, 030 assistantPackInvalid, 031 assistantPackInvalid, 032 assistantPackInvalid, 034 assistantPackInvalid',
  ],
];

test.each(CODES)('%s codes', (area, meanings) => {
  const found = meanings
    .split(', ')
    .map((meaning) => meaning.slice(0, 3))
    .map((code) => `${code} ${classifySupabaseError(`${area}${code}: texte`)}`);
  expect(found.join(', ')).toBe(meanings);
});

test.each([
  // What stands first wins, whatever else a message says.
  ['ERR-PROMO-006: violates Foreign Key constraint "x"', 'staleSession'],
  ['JWT expired', 'staleSession'],
  ['invalid claim: missing sub claim', 'staleSession'],
  ['duplicate key value violates unique constraint "page_follow_codes_label_format"', 'duplicate'],
  ['over_email_send_rate_limit', 'otpRateLimited'],
  ['For security purposes, you can only request this after 42 seconds', 'otpRateLimited'],
  ['SMS rate limit exceeded', 'otpRateLimited'],
  ['Signups not allowed for otp', 'phoneAccountNotFound'],
  ['user_already_exists', 'duplicate'],
  ['User already registered', 'duplicate'],
  ['A user with this email address has already been registered', 'duplicate'],
  ['violates check constraint "page_follow_codes_label_format"', 'followCodeLabelInvalid'],
  ['Error sending email change email', 'emailChangeRejected'],
  ['Email address "awa@gmial.con" is invalid', 'emailInvalid'],
  ['violates check constraint "messages_body_length"', 'messageTooLong'],
  ['cart_items_variant_matches_product', 'variantNotOfProduct'],
  ['orders_contact_name_length', 'contactNameInvalid'],
  ['orders_delivery_note_length', 'deliveryNoteTooLong'],
  ['order_items_quantity_max', 'quantityInvalid'],
  ['promotions_product_matches_page', 'promoProductNotOwned'],
  ['promotions_date_window', 'promoDateWindowInvalid'],
  ['promotions_percentage_max', 'promoPercentageInvalid'],
  ['new row violates row-level security policy for table "reviews"', 'cannotReviewOwnShop'],
  ['new row violates row-level security policy for table "posts"', 'permissionDenied'],
  ['permission denied for function x', 'permissionDenied'],
  ['ERR-MOD-031: image non scannée', 'imageNotVerified'],
  ['ERR-MOD-031: introuvable', 'notFound'],
  ['TypeError: Failed to fetch', 'network'],
  ['Network request failed: timeout', 'network'],
  ['NetworkError when attempting to fetch resource.', 'network'],
  ['Load failed', 'network'],
  ['Loading module /_expo/static/js/web/en.js failed.\n(error: /en.js)', 'network'],
  ['payload failed', 'generic'],
  ['err-net-timeout', 'network'],
  ['Current password required when setting new password', 'reauthRequired'],
  ['captcha verification process failed', 'captchaFailed'],
  ['Database error saving new user', 'signupIdentifierRejected'],
  ['err-auth-020', 'tooManyLoginAttempts'],
  ['Trop de tentatives', 'tooManyLoginAttempts'],
  ['Request rate limit reached', 'tooManyLoginAttempts'],
  ['Invalid login credentials', 'wrongPassword'],
  ['New password should be different from the old password.', 'samePassword'],
  ['Password should be at least 8 characters.', 'weakPassword'],
  // Codes are read as they are written.
  ['err-promo-006: texte', 'generic'],
  ['ERR-BEAUTY-001: nom de produit trop court', 'generic'],
  ['', 'generic'],
  [undefined, 'generic'],
])('%s: %s', (message, key) => {
  expect(classifySupabaseError(message)).toBe(key);
});

test.each([
  ['ERR-BEAUTY-001: nom de produit trop court', 'nom de produit trop court'],
  ['ERR-AI-ADMIN-003: plafond', 'ERR-AI-ADMIN-003: plafond'],
  ['Refusé (ERR-PAY-002: x)', 'Refusé (ERR-PAY-002: x)'],
])('%s reads %s', (message, text) => {
  expect(humanizeValidationError(message)).toBe(text);
});

const httpError = (body: string) => new FunctionsHttpError(new Response(body, { status: 400 }));

test('a failed server function tells its own message where it has one', async () => {
  const told = httpError('{"error":{"message":"ERR-VERIF-004: en cours"}}');
  expect(await extractFunctionErrorMessage(told)).toBe('ERR-VERIF-004: en cours');
  // Reading it left the reply whole.
  expect(await extractFunctionErrorMessage(told)).toBe('ERR-VERIF-004: en cours');
  for (const silent of ['<html>', '{"error":{"message":""}}', 'null']) {
    const error = httpError(silent);
    expect(await extractFunctionErrorMessage(error)).toBe(error.message);
  }
  expect(await extractFunctionErrorMessage({ context: 1 })).toBe('');
  expect(await extractFunctionErrorMessage(null)).toBe('');
});

test('a failure is thrown with all that the backend told, and shown as its text', async () => {
  await i18next.init({
    lng: 'fr',
    resources: {
      fr: {
        common: {
          error: {
            network: 'Injoignable',
            unavailable: 'En panne',
            offline: 'Hors ligne',
            notFound: 'Introuvable',
            generic: 'Oups',
          },
        },
      },
    },
  });
  const shown = async (run: () => unknown) => {
    try {
      return await run();
    } catch (error) {
      return errorText(error);
    }
  };
  const refused = { message: 'ERR-MOD-032: x', code: 'P0001', details: 'd', hint: '' };
  expect(() => unwrap({ data: null, error: refused })).toThrow(
    expect.objectContaining({ message: 'ERR-MOD-032: x', code: 'P0001', details: 'd' }),
  );
  expect(await shown(() => unwrap({ data: null, error: refused }))).toBe('Introuvable');
  // As the sign-in library words a reply of 503, and a lost connection.
  expect(errorText(new AuthRetryableFetchError('{}', 503))).toBe('En panne');
  const page = { data: null, error: { message: '<html>Bad gateway</html>' }, status: 502 };
  expect(await shown(() => unwrap(page))).toBe('En panne');
  const down = new FunctionsHttpError(new Response('<html>', { status: 503 }));
  expect(await shown(() => unwrapFunction({ data: null, error: down }))).toBe('En panne');
  const lost = new AuthRetryableFetchError('Failed to fetch', 0);
  expect(await shown(() => unwrap({ data: null, error: lost }))).toBe('Injoignable');
  onlineManager.setOnline(false);
  expect(errorText(lost)).toBe('Hors ligne');
  onlineManager.setOnline(true);
  const unreachable = new FunctionsFetchError(new TypeError('Failed to fetch'));
  expect(await shown(() => unwrapFunction({ data: null, error: unreachable }))).toBe('Injoignable');
  expect(errorText(undefined)).toBe('Oups');
  expect(unwrap({ data: [], error: null })).toEqual([]);
});
