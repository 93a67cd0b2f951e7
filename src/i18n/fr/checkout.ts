export default {
  method: {
    title: 'Moyen de paiement',
    chooseLabel: 'Choisis comment payer',
  },
  change: {
    endsTitle: 'Ta formule {{plan}} va prendre fin',
    ends: "Payée jusqu'au {{date}}, elle s'arrête dès que ce paiement est confirmé.",
    kept_one: "Ce qu'il en reste ajoute {{count}} jour à {{next}}.",
    kept_other: "Ce qu'il en reste ajoute {{count}} jours à {{next}}.",
    lost: "Après ce que tu en as utilisé, il n'en reste rien : aucun jour n'est ajouté à {{next}}, et rien n'est remboursé.",
    waitsTitle: "Ta formule {{plan}} va s'interrompre",
    waits:
      "Elle t'a été donnée sans date de fin. Dès que ce paiement est confirmé, tu n'as plus que {{next}} ; {{plan}} reprend quand {{next}} se termine.",
  },
  refund: {
    coming: 'Notre équipe va te rembourser',
    done: 'Remboursé le {{date}}',
    forPage: 'Tu avais payé pour la Page {{page}}.',
    tooLittle: "Nous avons reçu {{paid}} FCFA sur {{price}} : cela n'a rien pu activer.",
    buyerGone:
      'Nous avons reçu {{paid}} FCFA pour une Page ou un compte qui venait d’être supprimé.',
    planGiven:
      "Nous avons reçu {{paid}} FCFA, mais notre équipe t'avait entre-temps donné une formule sans date de fin.",
    planBought:
      'Nous avons reçu {{paid}} FCFA, mais une autre formule avait été payée entre-temps : elle reste en place.',
  },
  mobileMoney: {
    countryUnavailable:
      'Le paiement par Mobile Money n’est pas encore disponible pour ce pays. Choisis un autre pays ou utilise un numéro d’un pays proposé.',
    scanCountryUnavailable:
      'Le paiement d’un scan par Mobile Money n’est pas encore disponible pour ce pays. Choisis un autre pays ou utilise un numéro d’un pays proposé.',
    title: 'Mobile Money',
    subtitle: 'Le numéro qui recevra la demande de paiement.',
    phoneLabel: 'Numéro Mobile Money',
    phoneHint: 'Tu peux utiliser un autre numéro que celui de connexion.',
    invalidPhone: "Ce numéro n'est pas valide.",
    countryLabel: 'Pays',
    countryPickerTitle: 'Choisis ton pays',
    operatorLabel: 'Opérateur',
    operatorRequired: 'Choisis ton opérateur Mobile Money.',
    operatorUnsupported: "Cet opérateur n'est pas encore pris en charge.",
    feeCoveredByBrand: '{{brandName}} prend en charge les frais de transaction ({{percent}} %)',
    submitButton: 'Envoyer la demande',
    sending: 'Envoi...',
  },
  card: {
    title: 'Carte bancaire',
    subtitle: 'Les informations de ta carte.',
    holderLabel: 'Nom du titulaire',
    holderPlaceholder: 'Nom du titulaire',
    numberLabel: 'Numéro de carte',
    expiryLabel: "Date d'expiration",
    cvcLabel: 'Code de sécurité (CVC)',
    invalidHolder: 'Indique le nom du titulaire.',
    invalidNumber: "Ce numéro de carte n'est pas valide.",
    invalidExpiry: "Cette date d'expiration n'est pas valide.",
    invalidCvc: "Ce code de sécurité n'est pas valide.",
    submitButton: 'Envoyer la demande',
    sending: 'Envoi...',
  },
  pending: {
    title: 'En attente de confirmation',
    statusLabel: 'Statut',
    statusPending: 'En attente…',
    disclaimerTitle: "Le paiement réel n'est pas encore branché",
    disclaimerBody:
      "Ta demande a bien été enregistrée. Aucune passerelle de paiement réelle (Mobile Money ou Carte) n'est encore connectée — ton abonnement sera activé manuellement par un administrateur en attendant. Merci de ta patience.",
    disclaimerTitleReal: 'Demande transmise à ton opérateur',
    disclaimerBodyReal:
      'Un message de confirmation a été envoyé sur ton téléphone — valide-le pour finaliser le paiement. La confirmation se fait automatiquement dès que ton opérateur nous la transmet, généralement en quelques minutes.',
    statusSucceeded: 'Paiement confirmé',
    statusFailed: 'Paiement refusé',
    statusRefund: 'Argent reçu',
    failed: "Le paiement n'a pas abouti. Tu peux réessayer.",
    scanWaiting:
      'Attends que le paiement soit confirmé automatiquement, avant de revenir sur la page Scan !',
    scanStepSent: 'Demande envoyée à ton opérateur…',
    scanStepApprove: 'Valide le paiement sur ton téléphone…',
    scanStepConfirming: 'Confirmation du paiement en cours…',
    scanLongWait: 'Toujours en attente de ton opérateur, ça peut prendre quelques minutes.',
    scanFailed:
      "Le paiement n'a pas abouti. Rien ne t'a été prélevé : tu peux réessayer depuis ton scan.",
    scanTimeout:
      'La confirmation prend plus de temps que prévu. Tu peux revenir à ton scan : il sera payé dès que ton opérateur aura confirmé, et tu le retrouveras prêt à être lancé.',
    backToScan: 'Revenir à mon scan',
    assistantWaiting:
      'Valide le paiement sur ton téléphone. Dès que l’opérateur le confirme, tes questions sont ajoutées et tu reviens à ta discussion.',
    assistantFailed:
      'Le paiement n’a pas abouti : aucune question n’a été ajoutée et rien ne t’a été prélevé.',
    assistantTimeout:
      'La confirmation prend plus de temps que prévu. Tes questions seront ajoutées dès que l’opérateur confirmera le paiement.',
    backToAssistant: 'Revenir à la discussion',
  },
};
