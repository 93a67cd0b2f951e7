import type fr from '../fr/common';

/** What went wrong, in words for people. The rest of the namespace is in `frame.ts`. */
export default {
  error: {
    notFound: 'Not found.',
    unanswered: 'No answer so far: it may be done, or not. Check, then try again if needed.',
    gone: 'This no longer exists, or you no longer have access to it.',
    contentGone: 'This post or comment no longer exists.',
    staleSession: 'Your session looks invalid. Sign out and sign back in.',
    duplicate: 'This already exists.',
    permissionDenied: "You don't have permission to do this.",
    unknownAction: 'Unknown action.',
    tooManyActions: 'Too many actions in a short time. Try again in a moment.',
    reauthRequired: 'For your security, confirm your identity again, then try again.',
    captchaFailed: 'The anti-bot check failed. Wait a few seconds and try again.',
    imageNotVerified: "This image hasn't been checked yet. Try again in a moment.",
    otpRateLimited: 'Too many codes requested. Please wait a minute before trying again.',
    phoneAccountNotFound: 'No account is linked to this number.',
    wrongPassword: 'Incorrect email or password.',
    tooManyLoginAttempts: 'Too many attempts. Please try again later.',
    samePassword: "That's already your current password.",
    weakPassword:
      'Password too weak: at least 10 characters, with at least one letter and one digit.',
    accountInactive: "Your account isn't active right now.",
    disposableEmailDomain:
      "This email address isn't accepted (temporary inbox). Use a permanent address.",
    retiredIdentifier:
      "This identifier can't be used to create an account. Use another address or contact support.",
    oauthAccountCreationFailed:
      'Your account could not be created with Google. Try again in a moment, or sign up with your e-mail.',
    signupIdentifierRejected:
      "This email address can't be used to create an account (temporary, already used by an account, or not allowed). Use another permanent address, or sign in if you already have an account.",
    declaredPhoneRequired: 'A valid phone number is required to create an account.',
    emailPlusAlias: 'Email addresses with “+” are not accepted.',
    emailMailboxAlreadyUsed:
      'This mailbox is already linked to an account (Gmail ignores dots: “n.ame” and “name” are the same address).',
    emailChangeRejected:
      'This address can’t be used: it may already be linked to an account, or sending the code failed. Try again or choose another address.',
    handleNeedsLetter: 'The username must contain at least one letter (not only digits).',
    cameraDenied: "Camera access denied — turn it on in your phone's settings, then try again.",
    phoneChangeForbidden: 'Change your number in Settings > Account and security.',
    emailChangeForbidden: 'Change your email address in Settings > Account and security.',
    emailVerificationForbidden: 'An email address can only be confirmed with the code you receive.',
    termsConsentForbidden: "Your acceptance of the terms can't be changed here.",
    ageConfirmationRequired: 'You must be 18 or older to continue.',
    ageConfirmationForbidden: "Your age confirmation can't be changed here.",
    verificationRequired:
      'Confirm your email or phone number (Settings > Account and security) before continuing.',
    messageTooLong: 'This message is too long (1000 characters maximum).',
    messageEmpty: 'Write a message before sending.',
    invalidMessageSource: "This message can't refer to this item.",
    lastRoleManager: "The last role able to manage admin roles can't be revoked.",
    staffFactorNeedsCode: 'Start the set-up again with the code sent by e-mail.',
    staffAddressNeedsFactor:
      'Your role in the team protects this address: first set up your authenticator app in the console.',
    lastRoleManagerStays:
      'You are the only person who can manage roles: first give somebody else that right.',
    reservedToRoleManagers:
      'This person has a role in the console: only those who manage roles can suspend, restore or delete their account.',
    cannotSanctionSelf: "You can't suspend or delete yourself — another admin needs to do it.",
    criticOfOwnPage:
      'The person concerned, or a Page of theirs, has reviewed a Page that you work for — another admin needs to do it.',
    alreadySanctioned:
      'This target already has an active sanction — lift it before applying a new one.',
    alreadyDeleted: 'This target is already permanently deleted.',
    cannotLiftDeletion: 'A permanent deletion cannot be lifted.',
    nothingToRemove: 'An account or a Page has no content to remove: warn or suspend instead.',
    appealAlreadyResolved: 'This appeal has already been decided.',
    caseAlreadyDecided:
      'Somebody else has just decided this case. Look at their decision before you add one.',
    targetSuspended:
      'This target is suspended or inactive: it cannot receive this type of notification.',
    invalidFollowCode: "This code doesn't exist or is no longer valid.",
    followCodeLimitReached:
      "You've reached the code limit of your plan. Delete a code or upgrade your plan.",
    followCodeLimitReachedMax: "You've reached the maximum number of codes.",
    followCodeRateLimited: 'Too many codes created recently. Try again in a moment.',
    followCodeNotFound: 'This code no longer exists.',
    followCodeSuspended:
      "This code is beyond your current plan: it can't be reactivated until you move to a higher plan.",
    followCodeLabelInvalid:
      "This name isn't valid (letters, digits and usual punctuation, 40 characters maximum).",
    followCodeCustomRequiresBusiness: 'Custom codes are reserved for the Business and Brand plans.',
    followCodeCustomInvalidFormat:
      'The code must be exactly 6 characters (letters/digits, no 0, O, 1 or I).',
    followCodeAlreadyTaken: 'This code is already taken, pick another one.',
    followCodeReservedTerm: 'This code contains a reserved term, pick another one.',
    pageNameReservedTerm:
      "This name contains a reserved term — contact us at {{supportEmail}} if it's your brand.",
    pageHandleReservedTerm:
      "This handle contains a reserved term — contact us at {{supportEmail}} if it's your brand.",
    pageLimitReachedFree:
      "You've reached the number of Pages of a free account. Upgrade to Premium to create more.",
    pageLimitReachedPremium: "You've reached the maximum number of Pages.",
    pageManagementQuotaReached:
      'This profile already manages the maximum number of Pages for its plan.',
    alreadyPageMember: 'This profile is already a member or already invited for this Page.',
    teamQuotaReached:
      'This Page has reached its team member limit for its plan. A higher plan allows more.',
    teamQuotaReachedMax: 'This Page has reached the maximum number of team members allowed.',
    teamQuotaViewNotPermitted: "You don't have permission to see this Page's member limit.",
    cannotOrderOwnShop: "You can't order from your own shop.",
    cannotReviewOwnShop: "You can't review your own shop or one of your own products.",
    variantNotOfProduct: "This option doesn't belong to this product.",
    contactNameInvalid:
      "This contact name isn't valid (letters, digits and usual punctuation, 100 characters maximum).",
    deliveryNoteTooLong: 'This delivery note is too long (500 characters maximum).',
    quantityInvalid: "This quantity isn't valid (1 to 1000 per product).",
    productUnavailable: 'This item is no longer available. Remove it from your cart to continue.',
    productGone: 'This product is no longer available.',
    pendingIngredientGone: 'Nothing is waiting under this name any more: it has been dealt with.',
    ingredientGone: 'This ingredient is no longer in the catalog.',
    tooManyRequestsToShop: 'Too many requests to this shop. Try again in a moment.',
    mixedCurrencies: "An order can't mix several currencies.",
    cartEmpty: 'Your cart no longer holds anything from this shop.',
    promoNoLongerValid: 'This promo code is no longer valid. Remove it to continue.',
    cartTotalChanged:
      'Your cart has changed in the meantime. Check the items and the total before sending.',
    promoProductNotOwned: 'This promo code must target a product from your own shop.',
    promoDateWindowInvalid: 'The end date must be later than the start date.',
    promoPercentageInvalid: 'A percentage discount cannot exceed 100%.',
    promoCodeInvalid: 'The code must be 3 to 6 characters: letters and digits only.',
    promoDiscountInvalid: 'Enter a valid value (1 to 100 for a percentage).',
    promoTargetInvalid: 'Choose a product from this shop for this discount.',
    promoDatesInvalid: 'The end date must be after the start date.',
    promoEndPast: 'The end date has already passed. Choose a future date.',
    promoCodeExists:
      "This code already exists for this shop (even deleted, a code that was already used can't be reused).",
    promoNotFound: 'This promo code no longer exists.',
    promoRateLimited: 'Too many promo codes created recently. Try again in a moment.',
    promoExpiredActive: 'This promo code has expired: extend its end date to relaunch it.',
    promoNotPermitted: "You don't have permission to manage this Page's promo codes.",
    promoLimitReached:
      "You've reached your plan's promo code limit. Delete a code or upgrade your plan.",
    promoLimitReachedMax: "You've reached the maximum number of promo codes.",
    promoSuspended:
      "This promo code is beyond your current plan: it can't be reactivated until you move to a higher plan.",
    catalogProductLimitReached:
      "You've reached your plan's product limit. Delete a product or upgrade your plan.",
    catalogProductLimitReachedMax: "You've reached the maximum number of products.",
    catalogRangeLimitReached:
      "You've reached your plan's range limit. Delete a range or upgrade your plan.",
    catalogRangeLimitReachedMax: "You've reached the maximum number of ranges.",
    catalogTooManyPhotos:
      'There are too many photos, with those that your team may have added meanwhile. Remove some, then save again.',
    catalogRangeGone: 'This range no longer exists.',
    payInvalidPhone: "This isn't a valid Mobile Money number.",
    payInvalidTier: "This plan isn't valid for this type of account.",
    payTooManyRequests: 'Too many recent payment requests. Try again in a moment.',
    payNotAuthorizedForPage: "You don't manage this Page.",
    payGatewayUnavailable: 'Payment is temporarily unavailable. Try again in a moment.',
    payAmountRejected: 'The Mobile Money operator refuses this amount (too low to cover the fees).',
    payPerUsePriceTooLow:
      "Price too low: 250 FCFA minimum, to cover the Mobile Money operator's fees.",
    payPerUsePriceInvalid: 'Invalid price: a price is required to enable this level.',
    payPlanWithoutEnd: 'Your plan has no end date: there is nothing to pay.',
    payOfferChanged:
      'This offer has just changed: nothing was paid. Check it before you send your request.',
    paymentSettledMeanwhile: 'Already done: somebody else on the team has seen to it.',
    payPlanJustPaid:
      'This plan has just been paid: it is active already. To pay for another month, try again in ten minutes.',
    payPageLeaving:
      'Nothing was paid: this Page will be deleted with the account of its owner, who has asked for it.',
    payColleaguePays:
      'Somebody on your team is paying for a plan right now: you were not charged. Check in five minutes whether it went through.',
    scannerCostChanged:
      'The cost of this analysis has just changed: nothing was taken. Check it before you start.',
    payMethodNotAvailable: "This payment method isn't available yet.",
    cancelNothingToCancel: "There's no paid subscription to cancel.",
    cancelPlanChanged:
      'This subscription has just been changed or extended: nothing was cancelled. Check it before you go on.',
    scannerCreditsInsufficient:
      'Not enough Scanner credits. Buy credits from your subscription to continue.',
    scannerAiUnavailable:
      'The analysis could not be completed: the analysis service is temporarily unavailable. Try again in a moment. You were not charged.',
    scannerAiQuotaReached:
      'The analysis could not be completed: the analysis service has reached its usage limit for now. Try again later. You were not charged.',
    scannerAiContentRejected:
      'The analysis service could not process these particular photos. Try with fewer photos or frame the packaging differently. You were not charged.',
    scannerTooManyFailures:
      'Several analyses failed in a short time. Try again a little later. You were not charged.',
    scannerAnalysisInProgress:
      'An analysis is already in progress for this account or Page. Wait for it to finish before starting another. You were not charged.',
    scannerTooManyPhotos:
      "There are too many photos for this analysis. Remove some, then try again. You weren't charged.",
    scannerQualityInvalid: 'Invalid analysis level.',
    scannerCreditActionUnknown: 'Unknown Scanner action.',
    scannerCreditValueInvalid: 'Invalid value.',
    scannerCreditPackCodeInvalid: 'Invalid pack code.',
    scannerCreditPackReservedPrefix:
      'This prefix (PAGE_/PROFILE_) is reserved for subscriptions — choose another code.',
    scannerCreditPlanUnknown: 'Unknown subscription plan.',
    scannerCreditPacksSubscribersOnly:
      'Credit packs are for subscribers. Without a subscription, you can pay for each scan individually.',
    creditPurchaseInvalidRequest: 'Invalid credit purchase request.',
    creditPackInvalid: 'This credit pack is no longer available.',
    creditPurchaseKeyReused: 'This purchase request has already been used.',
    scanPassUnavailable: 'This paid scan is no longer available for this analysis.',
    scanPayPerUseUnavailable: "This analysis level can't be paid for individually yet.",
    scanPassPaymentNotFound: 'Payment not found.',
    scanShareConsentRequired: 'Tick the consent box to share a skin analysis.',
    scanShareNotFound: 'This share could not be found.',
    scanShareNotShareable: "This result can't be shared.",
    scanShareInvalidSettings: 'Invalid sharing settings.',
    scanShareAlreadyExists: 'A code already exists for this result.',
    assistantUnavailable: "This conversation isn't available.",
    assistantQuestionInvalid: 'Write a question of at most 1,000 characters.',
    assistantClosed: 'The assistant is temporarily closed.',
    assistantQuotaReached: 'You have no questions left. Buy a question pack to continue.',
    assistantConversationFull: 'This conversation is full: start a new one.',
    assistantContextUnavailable: 'This result is no longer available to the assistant.',
    assistantBusy:
      'The assistant is in high demand right now. Try again later: this question was not counted.',
    assistantPackUnavailable: "This pack isn't available.",
    assistantPackInvalid: 'Invalid pack or level setting.',
    supportTooManyRequests: 'Too many requests sent recently. Try again shortly.',
    verificationAlreadyPending: 'A verification request is already in progress.',
    verificationLevelAlreadyVerified: 'This level is already verified.',
    verificationReasonRequired: 'A reason is required to revoke a verification.',
    verificationReasonTooLong: 'The reason is too long (500 characters maximum).',
    verificationNotAuthorizedYet: "Your request hasn't been authorized by an administrator yet.",
    verificationSubscriptionRequired: 'A paid subscription is required to request a verification.',
    verificationPreviousLevelRequired:
      'The previous level must be verified before requesting this one.',
    verificationPhoneNotConfirmed: 'Confirm your phone number before continuing.',
    verificationSubscriptionLapsedAuthorize:
      'The subscription has lapsed since the request — refuse this request instead of authorizing it.',
    verificationSubscriptionLapsedClaim:
      "Your subscription has lapsed since your request — verification can't continue.",
    verificationManualOnly: 'This level is verified with evidence, not with a provider.',
    verificationNoRequestToComplete: 'No request is waiting for evidence for this Page.',
    verificationEvidenceRequired:
      'Add at least one piece of evidence before sending it for review.',
    verificationEvidenceLimit: 'You have already sent three pieces of evidence for this request.',
    verificationEvidenceTooLarge: 'This photo is larger than 10 MB. Choose a lighter image.',
    verificationEvidenceFormat: 'Unsupported format: send a JPG or PNG photo.',
    verificationChanged: 'This request has changed meanwhile. See where it stands now.',
    verificationNoEvidenceToApprove: "Can't approve: the Page has not sent any evidence.",
    tierLimitNotPermitted: "You don't have permission to change the plan limits.",
    tierLimitUnknown: "This limit or plan doesn't exist.",
    tierLimitValueInvalid: 'A value is invalid or outside the range allowed for this limit.',
    tierLimitOrderInvalid: "A higher plan can't have a lower limit than a lower plan.",
    platformSettingNotPermitted: "You don't have permission to change the platform settings.",
    platformSettingUnknown: "This setting doesn't exist.",
    platformSettingValueInvalid:
      'A value is invalid or outside the range allowed for this setting.',
    platformSettingCrossInvalid:
      "Rows can't be deleted before identities are erased: lengthen the deletion period or shorten the identity period.",
    changedMeanwhile:
      'Somebody else has changed this meanwhile. Check the current value, then save again.',
    versionNotPermitted: "You don't have permission to change the app version policy.",
    versionPlatformUnknown: "This platform doesn't exist.",
    versionInvalid: 'A version is invalid: use the 1.2.3 format (three numbers separated by dots).',
    versionMinAboveLatest: 'The minimum cannot exceed the latest published version.',
    versionStoreUrlInvalid:
      'The address must be a Google Play, App Store or our own website page (https).',
    aiAgentNotPermitted: "You don't have permission to configure AI agents.",
    aiAgentUnknown: "This AI agent doesn't exist.",
    aiAgentCostCapInvalid: 'The cost cap must be between $0 and $10,000.',
    aiAgentTimeoutInvalid: 'The time-out must be between 1,000 and 300,000 ms.',
    aiAgentMaxRetriesInvalid: 'The number of retries must be between 0 and 5.',
    aiAgentModelInvalid: "The model name contains characters that aren't allowed.",
    aiAgentQualityOverrideIncomplete:
      'For Go++ or Go Deep, choose both a provider AND a model, or leave both fields empty.',
    aiPromptNotPermitted: "You don't have permission to manage prompt versions.",
    aiPromptAgentUnknown: "This AI agent doesn't exist.",
    aiPromptContentInvalid: 'Content must be between 1 and 50,000 characters.',
    aiPromptVersionUnknown: "This version doesn't exist.",
    aiPromptCannotDeleteActive:
      "Can't delete the currently active version — activate another version first.",
    brandDirectoryNotPermitted: "You don't have permission to manage the brand directory.",
    brandDirectoryInvalidBrand:
      'Invalid brand name: letters, digits and usual punctuation, 120 characters at most.',
    brandDirectoryDomainCount: 'Enter 1 to 4 websites for a brand.',
    brandDirectoryInvalidDomain: "A website address isn't valid (expected: brand.com).",
    brandDirectoryNotFound: 'This item no longer exists — reload the list.',
    reservedTermInvalid: "This term isn't valid.",
    reservedTermTooShort: 'This term is too short (at least 3 useful characters).',
    invalidDomainFormat: "This domain isn't valid.",
    postEmpty: 'Write something before posting.',
    postTooLong: 'This post is too long. Shorten the text.',
    ctaProductRequired: 'Choose one of your products for the “Buy now” button.',
    ctaReserved: 'This button is for shops and brands with a subscription.',
    commentEmpty: 'Write a comment before sending it.',
    commentTooLong: 'This comment is too long (1,000 characters at most).',
    feedPositionUnknown: "More posts can't be loaded. Refresh the feed.",
    handleInvalid:
      'The handle must have 3 to 30 characters: lowercase letters, digits, dots or underscores.',
    displayNameLength: 'Your name must have 2 to 50 characters.',
    nameInvalid: "This name isn't valid: use letters, digits and usual punctuation.",
    cityInvalid: "This city isn't valid (2 to 100 letters, spaces, apostrophes or hyphens).",
    descriptionTooLong: 'This description is too long (255 characters at most).',
    genderRequired: 'Choose your gender to continue.',
    countryInvalid: "This country isn't valid.",
    dateInvalid: "This date isn't valid.",
    pageNameLength: "The Page's name must have 2 to 100 characters.",
    pageNameTaken: 'This name is already used by a verified Page — choose another one.',
    emailInvalid: "This e-mail address isn't valid.",
    phoneInvalid: "This phone number isn't valid.",
    beautyTagsInvalid: 'Choose at most 20 beauty preferences, of 40 characters each.',
    pageInvitationGone: 'This invitation no longer exists.',
    personGone: 'This account or Page no longer exists.',
    followNotPossible: "You can't follow this Page.",
    friendRequestNotPossible: "This friend request isn't possible.",
    friendRequestGone: 'This friend request is no longer waiting for an answer.',
    recipientUnavailable: "This account or Page can't receive messages.",
    colleagueAnswers: "You can't write to this person. Someone else on the team can answer them.",
    recipientBlocked:
      'You blocked this account or Page. To message it, unblock it in Settings > Privacy.',
    freePageWritesFirst: "A free Page can't message a profile first.",
    messageRequestGone: 'This request is no longer waiting for an answer.',
  },
} satisfies typeof fr;
