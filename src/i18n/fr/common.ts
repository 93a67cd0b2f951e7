/** What went wrong, in words for people. The rest of the namespace is in `frame.ts`. */
export default {
  error: {
    notFound: 'Introuvable.',
    unanswered:
      "Pas de réponse pour l'instant : c'est peut-être fait, peut-être pas. Vérifie, puis réessaie si besoin.",
    gone: "Cela n'existe plus, ou tu n'y as plus accès.",
    contentGone: "Cette publication ou ce commentaire n'existe plus.",
    staleSession: 'Ta session semble invalide. Déconnecte-toi puis reconnecte-toi.',
    duplicate: 'Cet élément existe déjà.',
    permissionDenied: "Tu n'as pas la permission d'effectuer cette action.",
    unknownAction: 'Action inconnue.',
    tooManyActions: "Trop d'actions en peu de temps. Réessaie dans un moment.",
    reauthRequired: 'Pour ta sécurité, confirme de nouveau ton identité puis réessaie.',
    captchaFailed: 'La vérification anti-robot a échoué. Attends quelques secondes et réessaie.',
    imageNotVerified: "Cette image n'a pas encore été vérifiée. Réessaie dans un instant.",
    otpRateLimited: 'Trop de codes demandés. Patiente une minute avant de réessayer.',
    phoneAccountNotFound: "Aucun compte n'est lié à ce numéro.",
    wrongPassword: 'E-mail ou mot de passe incorrect.',
    tooManyLoginAttempts: 'Trop de tentatives. Réessaie plus tard.',
    samePassword: "C'est déjà ton mot de passe actuel.",
    weakPassword:
      'Mot de passe trop faible : 10 caractères minimum, avec au moins une lettre et un chiffre.',
    accountInactive: "Ton compte n'est pas actif pour le moment.",
    disposableEmailDomain:
      "Cette adresse e-mail n'est pas acceptée (boîte de réception temporaire). Utilise une adresse permanente.",
    retiredIdentifier:
      'Cet identifiant ne peut pas être utilisé pour créer un compte. Utilise une autre adresse ou contacte le support.',
    oauthAccountCreationFailed:
      "Ton compte n'a pas pu être créé avec Google. Réessaie dans un instant, ou inscris-toi avec ton e-mail.",
    signupIdentifierRejected:
      'Cette adresse e-mail ne peut pas être utilisée pour créer un compte (adresse temporaire, déjà utilisée par un compte, ou non autorisée). Utilise une autre adresse permanente, ou connecte-toi si tu as déjà un compte.',
    declaredPhoneRequired: 'Un numéro de téléphone valide est requis pour créer un compte.',
    emailPlusAlias: 'Les adresses e-mail avec « + » ne sont pas acceptées.',
    emailMailboxAlreadyUsed:
      'Cette boîte mail est déjà liée à un compte (Gmail ignore les points : « n.om » et « nom » sont la même adresse).',
    emailChangeRejected:
      'Cette adresse ne peut pas être utilisée : elle est peut-être déjà liée à un compte, ou l’envoi du code a échoué. Réessaie ou choisis une autre adresse.',
    handleNeedsLetter:
      'L’identifiant doit contenir au moins une lettre (pas uniquement des chiffres).',
    cameraDenied:
      "Accès à l'appareil photo refusé — active-le dans les réglages de ton téléphone, puis réessaie.",
    phoneChangeForbidden: 'Ton numéro se change dans Paramètres > Compte et sécurité.',
    emailChangeForbidden: 'Ton adresse e-mail se change dans Paramètres > Compte et sécurité.',
    emailVerificationForbidden: "Une adresse e-mail ne se confirme qu'avec le code reçu.",
    termsConsentForbidden: 'Ton accord aux conditions ne peut pas être modifié ici.',
    ageConfirmationRequired: 'Tu dois avoir 18 ans ou plus pour continuer.',
    ageConfirmationForbidden: 'La confirmation de ton âge ne peut pas être modifiée ici.',
    verificationRequired:
      'Confirme ton e-mail ou ton numéro (Paramètres > Compte et sécurité) avant de continuer.',
    messageTooLong: 'Ce message est trop long (1000 caractères maximum).',
    messageEmpty: "Écris un message avant d'envoyer.",
    invalidMessageSource: 'Ce message ne peut pas référencer cet élément.',
    lastRoleManager: 'Impossible de révoquer le dernier rôle habilité à gérer les rôles admin.',
    staffFactorNeedsCode: 'Recommence la configuration par le code envoyé par e-mail.',
    staffAddressNeedsFactor:
      'Ton rôle dans l’équipe protège cette adresse : configure d’abord ton application d’authentification dans la console.',
    lastRoleManagerStays:
      'Tu es la seule personne à pouvoir gérer les rôles : donne d’abord ce droit à quelqu’un d’autre.',
    reservedToRoleManagers:
      'Cette personne a un rôle dans la console : suspendre, rétablir ou supprimer son compte est réservé à qui gère les rôles.',
    cannotSanctionSelf:
      "Tu ne peux pas te suspendre ou te supprimer toi-même — un·e autre admin doit s'en charger.",
    criticOfOwnPage:
      "La personne concernée, ou une de ses Pages, a donné un avis sur une Page pour laquelle tu travailles — un·e autre admin doit s'en charger.",
    alreadySanctioned:
      "Cette cible a déjà une sanction active — lève-la avant d'en appliquer une nouvelle.",
    alreadyDeleted: 'Cette cible est déjà supprimée définitivement.',
    cannotLiftDeletion: 'Une suppression définitive ne peut pas être levée.',
    nothingToRemove: "Un compte ou une Page n'a pas de contenu à retirer — avertis ou suspends.",
    appealAlreadyResolved: 'Cette contestation a déjà été tranchée.',
    caseAlreadyDecided:
      "Quelqu'un d'autre vient de trancher ce dossier. Regarde sa décision avant d'en ajouter une.",
    targetSuspended:
      'Cette cible est suspendue ou inactive : elle ne peut pas recevoir ce type de notification.',
    invalidFollowCode: "Ce code n'existe pas ou n'est plus valide.",
    followCodeLimitReached:
      'Tu as atteint la limite de codes de ta formule. Supprime un code ou passe à une formule supérieure.',
    followCodeLimitReachedMax: 'Tu as atteint la limite maximale de codes.',
    followCodeRateLimited: 'Trop de codes créés récemment. Réessaie dans un moment.',
    followCodeNotFound: "Ce code n'existe plus.",
    followCodeSuspended:
      "Ce code est au-delà de ta formule actuelle : il ne peut pas être réactivé tant que tu n'as pas une formule supérieure.",
    followCodeLabelInvalid:
      "Ce nom n'est pas valide (lettres, chiffres et ponctuation usuelle, 40 caractères maximum).",
    followCodeCustomRequiresBusiness:
      'Le code personnalisé est réservé aux formules Business et Marque.',
    followCodeCustomInvalidFormat:
      'Le code doit faire exactement 6 caractères (lettres/chiffres, sans 0, O, 1 ni I).',
    followCodeAlreadyTaken: 'Ce code est déjà pris, choisis-en un autre.',
    followCodeReservedTerm: 'Ce code contient un terme réservé, choisis-en un autre.',
    pageNameReservedTerm:
      "Ce nom contient un terme réservé — contacte-nous à {{supportEmail}} si c'est ta marque.",
    pageHandleReservedTerm:
      "Cet identifiant contient un terme réservé — contacte-nous à {{supportEmail}} si c'est ta marque.",
    pageLimitReachedFree:
      "Tu as atteint le nombre de Pages d'un compte gratuit. Passe à Premium pour en créer d'autres.",
    pageLimitReachedPremium: 'Tu as atteint le nombre maximal de Pages.',
    pageManagementQuotaReached: 'Ce profil gère déjà le nombre maximal de Pages pour son palier.',
    alreadyPageMember: 'Ce profil est déjà membre ou déjà invité pour cette Page.',
    teamQuotaReached:
      "Cette Page a atteint sa limite de membres d'équipe pour sa formule. Une formule supérieure en autorise plus.",
    teamQuotaReachedMax: "Cette Page a atteint le nombre maximal de membres d'équipe autorisé.",
    teamQuotaViewNotPermitted:
      "Tu n'as pas la permission de voir la limite de membres de cette Page.",
    cannotOrderOwnShop: 'Tu ne peux pas commander dans ta propre boutique.',
    cannotReviewOwnShop:
      "Tu ne peux pas laisser un avis sur ta propre boutique ou l'un de tes propres produits.",
    variantNotOfProduct: 'Cette déclinaison n’appartient pas à ce produit.',
    contactNameInvalid:
      'Ce nom de contact n’est pas valide (lettres, chiffres et ponctuation usuelle, 100 caractères maximum).',
    deliveryNoteTooLong: 'Cette note de livraison est trop longue (500 caractères maximum).',
    quantityInvalid: 'Cette quantité n’est pas valide (1 à 1000 par produit).',
    productUnavailable:
      'Cet article n’est plus disponible. Retire-le de ton panier pour continuer.',
    productGone: 'Ce produit n’est plus disponible.',
    pendingIngredientGone: 'Plus rien n’attend sous ce nom : il a déjà été traité.',
    ingredientGone: 'Cet ingrédient n’est plus dans le catalogue.',
    tooManyRequestsToShop: 'Trop de demandes vers cette boutique. Réessaie dans un moment.',
    mixedCurrencies: 'Une commande ne peut pas mélanger plusieurs devises.',
    cartEmpty: 'Ton panier ne contient plus rien de cette boutique.',
    promoNoLongerValid: 'Ce code promo n’est plus valable. Retire-le pour continuer.',
    cartTotalChanged:
      'Ton panier a changé entre-temps. Vérifie les articles et le total avant d’envoyer.',
    promoProductNotOwned: 'Ce code promo doit cibler un produit de ta propre boutique.',
    promoDateWindowInvalid: 'La date de fin doit être postérieure à la date de début.',
    promoPercentageInvalid: 'Une remise en pourcentage ne peut pas dépasser 100 %.',
    promoCodeInvalid: 'Le code doit contenir 3 à 6 caractères : lettres et chiffres uniquement.',
    promoDiscountInvalid: 'Indique une valeur valide (1 à 100 pour un pourcentage).',
    promoTargetInvalid: 'Choisis un produit de cette boutique pour cette réduction.',
    promoDatesInvalid: 'La date de fin doit être après la date de début.',
    promoEndPast: 'La date de fin est déjà passée. Choisis une date à venir.',
    promoCodeExists:
      'Ce code existe déjà pour cette boutique (même supprimé, un code déjà utilisé ne peut pas être réutilisé).',
    promoNotFound: "Ce code promo n'existe plus.",
    promoRateLimited: 'Trop de codes promo créés récemment. Réessaie dans un moment.',
    promoExpiredActive: 'Ce code promo est expiré : prolonge sa date de fin pour le relancer.',
    promoNotPermitted: "Tu n'as pas la permission de gérer les codes promo de cette Page.",
    promoLimitReached:
      'Tu as atteint la limite de codes promo de ta formule. Supprime un code ou passe à une formule supérieure.',
    promoLimitReachedMax: 'Tu as atteint la limite maximale de codes promo.',
    promoSuspended:
      "Ce code promo est au-delà de ta formule actuelle : il ne peut pas être réactivé tant que tu n'as pas une formule supérieure.",
    catalogProductLimitReached:
      'Tu as atteint la limite de produits de ta formule. Supprime un produit ou passe à une formule supérieure.',
    catalogProductLimitReachedMax: 'Tu as atteint la limite maximale de produits.',
    catalogRangeLimitReached:
      'Tu as atteint la limite de gammes de ta formule. Supprime une gamme ou passe à une formule supérieure.',
    catalogRangeLimitReachedMax: 'Tu as atteint la limite maximale de gammes.',
    catalogTooManyPhotos:
      'Il y a trop de photos, avec celles que ton équipe a pu ajouter entre-temps. Retires-en, puis enregistre de nouveau.',
    catalogRangeGone: "Cette gamme n'existe plus.",
    payInvalidPhone: 'Ce numéro ne correspond pas à un numéro Mobile Money valide.',
    payInvalidTier: "Cette formule n'est pas valide pour ce type de compte.",
    payTooManyRequests: 'Trop de demandes de paiement récentes. Réessaie dans un moment.',
    payNotAuthorizedForPage: 'Tu ne gères pas cette Page.',
    payGatewayUnavailable: 'Le paiement est momentanément indisponible. Réessaie dans un instant.',
    payAmountRejected:
      'Ce montant est refusé par l’opérateur Mobile Money (montant trop bas pour couvrir les frais).',
    payPerUsePriceTooLow:
      'Prix trop bas : minimum 250 FCFA, pour couvrir les frais de l’opérateur Mobile Money.',
    payPerUsePriceInvalid: 'Prix invalide : un prix est requis pour activer ce niveau.',
    payPlanWithoutEnd: "Ta formule n'a pas de date de fin : il n'y a rien à payer.",
    payOfferChanged:
      "Cette offre vient de changer : rien n'a été payé. Vérifie-la avant d'envoyer ta demande.",
    paymentSettledMeanwhile: "C'est déjà fait : un autre membre de l'équipe s'en est occupé.",
    payPlanJustPaid:
      "Cette formule vient d'être payée : elle est déjà active. Pour payer un mois de plus, réessaie dans dix minutes.",
    payPageLeaving:
      "Rien n'a été payé : cette Page sera supprimée avec le compte de son propriétaire, qui l'a demandé.",
    payColleaguePays:
      "Quelqu'un de ton équipe est en train de payer une formule : rien ne t'a été demandé. Vois dans cinq minutes si c'est fait.",
    scannerCostChanged:
      "Le coût de cette analyse vient de changer : rien n'a été débité. Vérifie-le avant de la lancer.",
    payMethodNotAvailable: "Ce moyen de paiement n'est pas encore disponible.",
    cancelNothingToCancel: "Il n'y a pas d'abonnement payant à résilier.",
    cancelPlanChanged:
      "Cet abonnement vient de changer ou d'être prolongé : rien n'a été résilié. Vérifie-le avant de continuer.",
    scannerCreditsInsufficient:
      'Solde de crédits Scanner insuffisant. Achète des crédits depuis ton abonnement pour continuer.',
    scannerAiUnavailable:
      "L'analyse n'a pas pu être faite : le service d'analyse est momentanément indisponible. Réessaie dans un instant. Rien ne t'a été facturé.",
    scannerAiQuotaReached:
      "L'analyse n'a pas pu être faite : la limite d'utilisation du service d'analyse est atteinte pour le moment. Réessaie plus tard. Rien ne t'a été facturé.",
    scannerAiContentRejected:
      "Le service d'analyse n'a pas pu traiter ces photos précises. Essaie avec moins de photos ou en cadrant différemment l'emballage. Rien ne t'a été facturé.",
    scannerTooManyFailures:
      "Plusieurs analyses n'ont pas pu aboutir en peu de temps. Réessaie un peu plus tard. Rien ne t'a été facturé.",
    scannerAnalysisInProgress:
      'Une analyse est déjà en cours pour ce compte ou cette Page. Attends qu’elle se termine avant d’en lancer une autre. Rien ne t’a été facturé.',
    scannerTooManyPhotos:
      "Il y a trop de photos pour cette analyse. Retires-en, puis réessaie. Rien ne t'a été facturé.",
    scannerQualityInvalid: "Niveau d'analyse invalide.",
    scannerCreditActionUnknown: 'Action Scanner inconnue.',
    scannerCreditValueInvalid: 'Valeur invalide.',
    scannerCreditPackCodeInvalid: 'Code de pack invalide.',
    scannerCreditPackReservedPrefix:
      'Ce préfixe (PAGE_/PROFILE_) est réservé aux abonnements — choisis un autre code.',
    scannerCreditPlanUnknown: "Formule d'abonnement inconnue.",
    scannerCreditPacksSubscribersOnly:
      "Les packs de crédits sont réservés aux abonnés. Sans abonnement, tu peux payer chaque scan à l'unité.",
    creditPurchaseInvalidRequest: "Demande d'achat de crédits invalide.",
    creditPackInvalid: "Ce pack de crédits n'est plus disponible.",
    creditPurchaseKeyReused: "Cette demande d'achat a déjà été utilisée.",
    scanPassUnavailable: "Ce scan payé n'est plus disponible pour cette analyse.",
    scanPayPerUseUnavailable: "Ce niveau d'analyse ne se paie pas encore à l'unité.",
    scanPassPaymentNotFound: 'Paiement introuvable.',
    scanShareConsentRequired: 'Coche la case de consentement pour partager une analyse de peau.',
    scanShareNotFound: 'Ce partage est introuvable.',
    scanShareNotShareable: 'Ce résultat ne peut pas être partagé.',
    scanShareInvalidSettings: 'Réglages de partage invalides.',
    scanShareAlreadyExists: 'Un code existe déjà pour ce résultat.',
    assistantUnavailable: 'Cette discussion n’est pas disponible.',
    assistantQuestionInvalid: 'Écris une question de 1 000 caractères au plus.',
    assistantClosed: 'L’assistant est momentanément fermé.',
    assistantQuotaReached:
      'Tu n’as plus de question disponible. Achète un pack de questions pour continuer.',
    assistantConversationFull: 'Cette discussion est complète : commence-en une nouvelle.',
    assistantContextUnavailable: 'Ce résultat n’est plus disponible pour l’assistant.',
    assistantBusy:
      'L’assistant est très demandé en ce moment. Réessaie plus tard : cette question ne t’a pas été comptée.',
    assistantPackUnavailable: 'Ce pack n’est pas disponible.',
    assistantPackInvalid: 'Réglage du pack ou du niveau invalide.',
    supportTooManyRequests: 'Trop de demandes envoyées récemment. Réessaie dans un moment.',
    verificationAlreadyPending: 'Une demande de vérification est déjà en cours.',
    verificationLevelAlreadyVerified: 'Ce niveau est déjà vérifié.',
    verificationReasonRequired: 'Un motif est obligatoire pour révoquer une vérification.',
    verificationReasonTooLong: 'Le motif est trop long (500 caractères maximum).',
    verificationNotAuthorizedYet: "Ta demande n'a pas encore été autorisée par un administrateur.",
    verificationSubscriptionRequired:
      'Un abonnement payant est requis pour demander une vérification.',
    verificationPreviousLevelRequired:
      'Le niveau précédent doit être validé avant de demander ce niveau.',
    verificationPhoneNotConfirmed: 'Confirme ton numéro de téléphone avant de continuer.',
    verificationSubscriptionLapsedAuthorize:
      "L'abonnement a expiré depuis la demande — refuse cette demande plutôt que de l'autoriser.",
    verificationSubscriptionLapsedClaim:
      'Ton abonnement a expiré depuis ta demande — la vérification ne peut pas continuer.',
    verificationManualOnly: 'Ce niveau se vérifie avec des preuves, pas avec un fournisseur.',
    verificationNoRequestToComplete: "Aucune demande n'attend de preuves pour cette Page.",
    verificationEvidenceRequired: "Ajoute au moins une preuve avant de l'envoyer pour examen.",
    verificationEvidenceLimit: 'Tu as déjà déposé trois preuves pour cette demande.',
    verificationEvidenceTooLarge: 'Cette photo dépasse 10 Mo. Choisis une image plus légère.',
    verificationEvidenceFormat: 'Format non accepté : envoie une photo JPG ou PNG.',
    verificationChanged: 'Cette demande a changé entre-temps. Regarde où elle en est.',
    verificationNoEvidenceToApprove:
      "Impossible d'approuver : aucune preuve n'a été déposée par la Page.",
    tierLimitNotPermitted: "Tu n'as pas la permission de modifier les limites par formule.",
    tierLimitUnknown: "Cette limite ou cette formule n'existe pas.",
    tierLimitValueInvalid:
      'Une valeur est invalide ou hors des bornes autorisées pour cette limite.',
    tierLimitOrderInvalid:
      "Une formule supérieure ne peut pas avoir une limite plus basse qu'une formule inférieure.",
    platformSettingNotPermitted:
      "Tu n'as pas la permission de modifier les réglages de la plateforme.",
    platformSettingUnknown: "Ce réglage n'existe pas.",
    platformSettingValueInvalid:
      'Une valeur est invalide ou hors des bornes autorisées pour ce réglage.',
    platformSettingCrossInvalid:
      "Les lignes ne peuvent pas être supprimées avant l'effacement des identités : allonge la durée de suppression ou raccourcis celle des identités.",
    changedMeanwhile:
      "Quelqu'un d'autre a changé cela entre-temps. Vérifie la valeur actuelle, puis enregistre de nouveau.",
    versionNotPermitted:
      "Tu n'as pas la permission de modifier la politique de version de l'application.",
    versionPlatformUnknown: "Cette plateforme n'existe pas.",
    versionInvalid:
      'Une version est invalide : utilise le format 1.2.3 (trois nombres séparés par des points).',
    versionMinAboveLatest: 'Le minimum ne peut pas dépasser la dernière version publiée.',
    versionStoreUrlInvalid:
      "L'adresse doit être une page Google Play, App Store ou de notre site (https).",
    aiAgentNotPermitted: "Tu n'as pas la permission de configurer les agents IA.",
    aiAgentUnknown: "Cet agent IA n'existe pas.",
    aiAgentCostCapInvalid: 'Le plafond de coût doit être compris entre 0 et 10 000 $.',
    aiAgentTimeoutInvalid: 'Le délai doit être compris entre 1 000 et 300 000 ms.',
    aiAgentMaxRetriesInvalid: 'Le nombre de tentatives doit être compris entre 0 et 5.',
    aiAgentModelInvalid: 'Le nom du modèle contient des caractères non autorisés.',
    aiAgentQualityOverrideIncomplete:
      'Pour Go++ ou Go Deep, choisis un fournisseur ET un modèle, ou laisse les deux champs vides.',
    aiPromptNotPermitted: "Tu n'as pas la permission de gérer les versions d'invites.",
    aiPromptAgentUnknown: "Cet agent IA n'existe pas.",
    aiPromptContentInvalid: 'Le contenu doit faire entre 1 et 50 000 caractères.',
    aiPromptVersionUnknown: "Cette version n'existe pas.",
    aiPromptCannotDeleteActive:
      "Impossible de supprimer la version actuellement active — active une autre version d'abord.",
    brandDirectoryNotPermitted: 'Tu n’as pas la permission de gérer l’annuaire des marques.',
    brandDirectoryInvalidBrand:
      'Nom de marque invalide : lettres, chiffres et ponctuation usuelle, 120 caractères au plus.',
    brandDirectoryDomainCount: 'Indique entre 1 et 4 sites pour une marque.',
    brandDirectoryInvalidDomain:
      'Une adresse de site n’est pas valide (exemple attendu : marque.fr).',
    brandDirectoryNotFound: 'Cet élément n’existe plus — recharge la liste.',
    reservedTermInvalid: "Ce terme n'est pas valide.",
    reservedTermTooShort: 'Ce terme est trop court (minimum 3 caractères utiles).',
    invalidDomainFormat: "Ce domaine n'est pas valide.",
    postEmpty: 'Écris quelque chose avant de publier.',
    postTooLong: 'Cette publication est trop longue. Raccourcis le texte.',
    ctaProductRequired: 'Choisis un de tes produits pour le bouton « Achète maintenant ».',
    ctaReserved: 'Ce bouton est réservé aux boutiques et aux marques qui ont un abonnement.',
    commentEmpty: "Écris un commentaire avant de l'envoyer.",
    commentTooLong: 'Ce commentaire est trop long (1000 caractères maximum).',
    feedPositionUnknown: 'La suite ne peut pas être chargée. Rafraîchis le fil.',
    handleInvalid:
      'L’identifiant doit avoir 3 à 30 caractères : lettres minuscules, chiffres, points ou tirets bas.',
    displayNameLength: 'Ton nom doit avoir 2 à 50 caractères.',
    nameInvalid:
      "Ce nom n'est pas valide : utilise des lettres, des chiffres et la ponctuation usuelle.",
    cityInvalid: "Cette ville n'est pas valide (2 à 100 lettres, espaces, apostrophes ou tirets).",
    descriptionTooLong: 'Ce texte de présentation est trop long (255 caractères maximum).',
    genderRequired: 'Choisis ton genre pour continuer.',
    countryInvalid: "Ce pays n'est pas valide.",
    dateInvalid: "Cette date n'est pas valide.",
    pageNameLength: 'Le nom de la Page doit avoir 2 à 100 caractères.',
    pageNameTaken: 'Ce nom est déjà utilisé par une Page vérifiée — choisis-en un autre.',
    emailInvalid: "Cette adresse e-mail n'est pas valide.",
    phoneInvalid: "Ce numéro de téléphone n'est pas valide.",
    beautyTagsInvalid: 'Choisis au plus 20 préférences beauté, de 40 caractères chacune.',
    pageInvitationGone: "Cette invitation n'existe plus.",
    personGone: "Ce compte ou cette Page n'existe plus.",
    followNotPossible: 'Tu ne peux pas suivre ce compte ou cette Page.',
    friendRequestNotPossible: "Cette demande d'ami n'est pas possible.",
    friendRequestGone: "Cette demande d'ami n'attend plus de réponse.",
    recipientUnavailable: 'Ce compte ou cette Page ne peut pas recevoir de message.',
    colleagueAnswers:
      "Tu ne peux pas écrire à cette personne. Quelqu'un d'autre de l'équipe peut lui répondre.",
    recipientBlocked:
      'Tu as bloqué ce compte ou cette Page. Pour lui écrire, débloque-le dans Paramètres > Confidentialité.',
    freePageWritesFirst: 'Une Page gratuite ne peut pas écrire en premier à un profil.',
    messageRequestGone: 'Cette demande n’attend plus de réponse.',
  },
};
