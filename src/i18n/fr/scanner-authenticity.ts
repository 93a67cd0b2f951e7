/**
 * Provides the French texts of the product authenticity scan, from taking photos and reading
 * barcodes to the verdict, the individual checks and their explanations. A check's code and its
 * outcome select a short sentence under checks, and the same pair can select a longer one under
 * evidence, with details such as the barcode filled in. Wording shared by several checks is built
 * first, by this constant and the two functions after it, then placed in the exported object as
 * the module loads. This constant serves the four checks that compare the product with official
 * brand information, for the outcome where there is no reference to compare with.
 */
const WITHOUT_REFERENCE =
  'Non vérifiable sans référence officielle sous les yeux — voir la comparaison aux informations officielles de la marque.';
/**
 * Builds the INCONCLUSIVE sentence for a check whose lookup could not be carried out, as opposed
 * to one where the photos were unclear. The public cosmetics databases and the reuse of serial
 * numbers use it: unavailable('Numéro de série') gives "Numéro de série : vérification
 * momentanément indisponible." It runs while the exported object is being built, so readers
 * receive a finished string, not a function, and the declaration has to stay above the export: a
 * const read before its declaration throws. The subject is French text that opens the sentence,
 * hence its capital letter.
 */
const unavailable = (subject: string) => `${subject} : vérification momentanément indisponible.`;
/**
 * Builds the INCONCLUSIVE sentence for checks judged from the photos, when these do not settle the
 * question: unsettled('Dates') gives "Dates : les photos ne permettent pas de trancher." Choose
 * between this and the function above by the cause, not the subject. Both receive 'Numéro de
 * série': SECURITY_SERIAL_CODE uses this one because the number's appearance could not be judged,
 * while SERIAL_CODE_REUSE uses the other because the earlier scans could not be consulted. Checks
 * with a more precise cause to give, such as GTIN_CHECKSUM and QR_DOMAIN, write their own sentence
 * instead.
 */
const unsettled = (subject: string) => `${subject} : les photos ne permettent pas de trancher.`;

/**
 * Depth varies by key, so a lookup must know the shape. Under templates, AUTHENTIC and COUNTERFEIT
 * offer T1 to T3 but INSUFFICIENT is a single string, and the suspicious case has its text in
 * analysis.suspiciousIntro. CATALOG_MATCH.PASS needs a further key, VERIFIED_PAGE or
 * UNVERIFIED_PAGE, in both checks and evidence. Evidence covers five checks, so a caller must
 * allow for none. Outcomes differ per check too: NOT_APPLICABLE means nothing to examine,
 * INCONCLUSIVE no answer, and FAIL speaks of a potential sign, never proof. Keep that caution when
 * rewording. multiPhotoHintUpTo is plural: count 1 gives "Ajoute 1 photo.", 3 gives "Ajoute
 * jusqu'à 3 photos."
 */
export default {
  screenTitle: "Vérification d'authenticité",
  confidenceLabel: "Confiance de l'analyse : {{percent}} %",
  viewPhoto: 'Voir la photo en grand',
  removePhoto: 'Retirer cette photo',
  photoCount: '{{count}}/{{max}} photos',
  multiPhotoHint: 'Ajoute 1, 2 ou 3 photos, voire même {{max}}.',
  multiPhotoHintUpTo_one: 'Ajoute {{count}} photo.',
  multiPhotoHintUpTo_other: "Ajoute jusqu'à {{count}} photos.",
  progress: {
    steps: {
      upload: 'Envoi des photos…',
      aiInspection: 'Lecture en cours…',
      scoring: 'Calcul du verdict…',
    },
    longWait: "Encore quelques secondes, l'analyse est minutieuse…",
  },
  notCharged: "Cette analyse n'a pas abouti : elle ne t'a pas été facturée.",
  verdict: {
    AUTHENTIC: { title: 'Aucune anomalie majeure relevée' },
    COUNTERFEIT: { title: 'Contrefaçon probable' },
    INSUFFICIENT: { title: 'Points à vérifier' },
    SUSPICIOUS: { title: 'Écart sur un élément d’identité du produit' },
  },
  templates: {
    AUTHENTIC: {
      T1: "L'emballage, les finitions d'impression et les proportions du logo correspondent à ce qu'on observe habituellement sur un produit d'origine.",
      T2: "L'impression est nette, les mentions légales sont complètes et le logo est à sa place : rien ne distingue ce produit d'un original.",
      T3: "Les textes, les couleurs et la fermeture de l'emballage sont cohérents avec ceux d'un produit d'origine.",
    },
    COUNTERFEIT: {
      T1: "L'impression et les proportions du logo diffèrent nettement de celles d'un produit d'origine. N'utilise pas ce produit avant d'en avoir vérifié la provenance.",
      T2: "Des mentions légales manquent ou sont mal écrites, ce qu'on ne voit pas sur un produit d'origine. Sois prudent·e et demande l'avis d'un point de vente agréé.",
      T3: "L'emballage présente plusieurs différences visibles avec celui d'un produit d'origine. Évite de l'appliquer sur ta peau.",
    },
    INSUFFICIENT:
      "La photo ne permet pas de conclure avec assez de certitude — reprends-la avec un meilleur éclairage, en cadrant bien l'emballage et le logo.",
  },
  disclaimer: "Merci d'avoir utilisé notre scanner, en cas de souci, contacte-nous !",
  shopSuggestions: {
    title: 'Ces boutiques en vendent sûrement',
    similarTitle: 'Des produits du même nom, ou presque',
    similarHint: 'Compare-les avec le tien : le dosage, la contenance ou l’usage peuvent différer.',
    noResults:
      'Nous avons du mal à trouver ce produit — rends-toi sur la page dédiée aux recherches avancées.',
    soldHere: 'Retrouve ce produit dans les boutiques avec la recherche avancée.',
    similarSoldHere:
      'Des boutiques vendent un produit du même nom, ou presque : retrouve-le avec la recherche avancée, et compare.',
    searchButton: 'Recherche',
  },
  brandContext: {
    title: "De quel type de marque s'agit-il ?",
    subtitle: "L'analyse compare le produit à ce que la marque publie.",
    international: 'Marque internationale connue',
    artisanal: 'Marque artisanale ou locale',
    required: 'Choisis un type de marque avant de continuer',
    artisanalBlocked:
      'Les marques artisanales ou locales ne figurent généralement dans aucun registre officiel — notre analyse ne pourrait donc pas être fiable dans ce cas. Nous te recommandons de vérifier ce produit directement auprès du fabricant ou du point de vente.',
  },
  barcodeScanner: {
    scanButton: 'Scanner le code-barres',
    scannedLabel: 'Code scanné : {{code}}',
    rescanButton: 'Effacer',
    hint: 'Cadre le code-barres ou le QR code dans le repère',
    permissionRequired: "L'accès à la caméra est nécessaire pour scanner un code-barres.",
    grantPermission: 'Autoriser la caméra',
    invalidFormat: 'Ce code ne correspond à aucun format de code-barres connu.',
  },
  checksTitle: 'Vérifications effectuées',
  inconsistenciesTitle: 'Points de vigilance',
  physicalAdvice: {
    title: 'À vérifier avec le produit en main',
    intro: 'Quelques gestes simples, que les photos ne peuvent pas faire à ta place.',
  },
  checks: {
    GTIN_CHECKSUM: {
      PASS: 'Le code-barres a un format valide.',
      SEVERAL:
        'Plusieurs codes-barres ont été lus : un importateur ou une boutique colle souvent le sien.',
      FAIL: 'Le code-barres a un chiffre de contrôle faux — signe potentiel de contrefaçon.',
      NOT_APPLICABLE: "Aucun code-barres n'a été fourni ou lu sur les photos.",
      INCONCLUSIVE:
        "Le numéro lu n'est pas un code-barres de fabricant (étiquette de magasin, numéro de lot…), ou un chiffre a été mal lu : cela n'accuse pas le produit.",
    },
    OPEN_BEAUTY_FACTS: {
      PASS: 'Le produit est référencé dans une base publique de cosmétiques.',
      OTHER_NAME:
        'Une base publique donne un nom à ce code-barres : compare-le avec celui de l’emballage.',
      NOT_APPLICABLE: "Le produit n'a pas été trouvé dans les bases publiques de cosmétiques.",
      INCONCLUSIVE: unavailable('Bases publiques de cosmétiques'),
    },
    CATALOG_MATCH: {
      PASS: {
        VERIFIED_PAGE: 'Ce produit correspond à une boutique vérifiée sur {{brandName}}.',
        UNVERIFIED_PAGE:
          'Ce produit correspond à une boutique sur {{brandName}}, pas encore vérifiée.',
      },
      SIMILAR:
        'Des boutiques sur {{brandName}} vendent un produit du même nom, ou presque : compare-le avec le tien.',
      NO_NAME: "Le nom du produit n'est pas lisible : il n'a pas été cherché dans les boutiques.",
      NOT_APPLICABLE: "Aucune boutique ne vend ce produit sur {{brandName}} pour l'instant.",
    },
    QR_DOMAIN: {
      BRAND_SITE: 'Le QR code mène à une adresse sûre.',
      UNKNOWN_SITE: 'Le QR code mène à un site dont on ne sait pas s’il est à la marque.',
      PASS: 'Le QR code mène à une adresse chiffrée.',
      FAIL: 'Le QR code mène à une adresse douteuse — signe potentiel de contrefaçon.',
      NOT_APPLICABLE: "Aucun lien de QR code n'a été fourni ou lu sur les photos.",
      INCONCLUSIVE: "La destination du QR code n'a pas pu être vérifiée.",
    },
    VISUAL_INSPECTION: {
      PASS: "L'aspect général du produit est cohérent.",
      FAIL: "L'aspect général du produit présente des anomalies — signe potentiel de contrefaçon.",
      INCONCLUSIVE: "L'examen visuel des photos n'a pas abouti.",
      DETAILS: 'Des détails sont à vérifier : ce rapport les nomme.',
      MIXED:
        "Rien d'anormal dans l'aspect général, ce qui ne suffit pas à confirmer l'authenticité.",
      LOW_DETAIL: 'Les photos manquent de détails pour tout examiner.',
    },
    TEXT_SPELLING: {
      PASS: 'Les textes lisibles ne contiennent pas de faute suspecte.',
      FAIL: 'Les textes contiennent des fautes suspectes — signe potentiel de contrefaçon.',
      NOT_APPLICABLE: "Aucun texte assez lisible sur les photos pour en vérifier l'orthographe.",
      INCONCLUSIVE: unsettled('Orthographe'),
      AMBIGUOUS_READING:
        "Un mot a été lu avec une lettre de différence : ce n'est pas compté comme une faute de l'emballage.",
    },
    FONT_ANOMALY: {
      PASS: "L'espacement et l'épaisseur des lettres sont réguliers.",
      FAIL: 'Les polices de caractères sont irrégulières — signe potentiel de contrefaçon.',
      NOT_APPLICABLE: 'Les lettres ne sont pas assez lisibles sur les photos.',
      INCONCLUSIVE: unsettled("Caractères d'imprimerie"),
    },
    MACHINE_TRANSLATION: {
      PASS: 'Les textes ne semblent pas traduits par une machine.',
      FAIL: 'Des textes semblent traduits par une machine — signe potentiel de contrefaçon.',
      NOT_APPLICABLE: "Aucun mode d'emploi ni promesse lisible sur les photos.",
      INCONCLUSIVE: unsettled('Traduction des textes'),
    },
    INCI_ORDER: {
      PASS: 'Les ingrédients sont dans un ordre de concentration plausible.',
      FAIL: "L'ordre des ingrédients n'est pas plausible — signe potentiel de contrefaçon.",
      NOT_APPLICABLE: "La liste d'ingrédients n'est pas lisible sur les photos.",
      INCONCLUSIVE: unsettled('Ordre des ingrédients'),
    },
    INCI_ALLERGENS: {
      PASS: 'Les allergènes réglementés sont nommés.',
      WARNING:
        "Aucun allergène de parfum n'est nommé dans la liste d'ingrédients. C'est autorisé quand leur dose est très faible : ce n'est pas un signe de contrefaçon. Compare avec un produit acheté en pharmacie si tu as un doute.",
      NOT_APPLICABLE: "La liste d'ingrédients n'est pas lisible, ou le produit n'est pas parfumé.",
      INCONCLUSIVE: unsettled('Allergènes'),
    },
    INCI_NOMENCLATURE: {
      PASS: 'Les noms des ingrédients sont correctement écrits.',
      FAIL: "Des noms d'ingrédients sont mal écrits — signe potentiel de contrefaçon.",
      NOT_APPLICABLE: "La liste d'ingrédients n'est pas lisible sur les photos.",
      INCONCLUSIVE: unsettled('Noms des ingrédients'),
      AMBIGUOUS_READING:
        "Un ingrédient a été lu avec une lettre de différence : ce n'est pas compté comme une faute de l'emballage.",
    },
    INCI_OFFICIAL_MATCH: {
      PASS: 'Les ingrédients correspondent à la formule officielle.',
      FAIL: 'Les ingrédients diffèrent de la formule officielle — signe potentiel de contrefaçon.',
      NOT_APPLICABLE: WITHOUT_REFERENCE,
      INCONCLUSIVE: unsettled('Formule officielle'),
      WARNING: 'Les ingrédients diffèrent légèrement de ceux de la page officielle.',
      NO_OFFICIAL_DATA: "La page officielle consultée ne donne pas d'ingrédients à comparer.",
    },
    PACKAGING_PRINT_QUALITY: {
      PASS: 'Le logo et les textes sont imprimés avec netteté.',
      FAIL: "L'impression du logo ou des textes est de mauvaise qualité — signe potentiel de contrefaçon.",
      NOT_APPLICABLE: "L'impression n'est pas assez visible sur les photos.",
      INCONCLUSIVE: unsettled("Qualité d'impression"),
    },
    PACKAGING_ALIGNMENT: {
      PASS: 'Le logo et les éléments graphiques sont bien alignés.',
      FAIL: 'Des éléments graphiques sont mal alignés — signe potentiel de contrefaçon.',
      NOT_APPLICABLE: "L'alignement ne peut pas être jugé sur ces photos.",
      INCONCLUSIVE: unsettled('Alignement du logo'),
    },
    PACKAGING_FINISH: {
      PASS: 'La matière et les finitions du contenant sont soignées.',
      FAIL: 'Les finitions du contenant sont négligées — signe potentiel de contrefaçon.',
      NOT_APPLICABLE: 'Le contenant est trop peu visible sur les photos.',
      INCONCLUSIVE: unsettled('Finitions du contenant'),
    },
    SECURITY_HOLOGRAM: {
      PASS: "L'hologramme ou l'étiquette de sécurité est cohérent.",
      FAIL: "L'hologramme ou l'étiquette de sécurité semble imité — signe potentiel de contrefaçon.",
      NOT_APPLICABLE: "Aucun hologramme ni étiquette de sécurité n'est visible sur les photos.",
      INCONCLUSIVE: unsettled('Hologramme ou étiquette de sécurité'),
    },
    SECURITY_TAMPER_SEAL: {
      PASS: "Le sceau d'inviolabilité est intact.",
      FAIL: "Le sceau d'inviolabilité est abîmé ou refait — signe potentiel de contrefaçon.",
      NOT_APPLICABLE: "Aucun sceau d'inviolabilité n'est visible sur les photos.",
      INCONCLUSIVE: unsettled("Sceau d'inviolabilité"),
    },
    SECURITY_SERIAL_CODE: {
      PASS: 'Le numéro de série ou le code de vérification est bien formé.',
      FAIL: 'Le numéro de série ou le code de vérification est anormal — signe potentiel de contrefaçon.',
      NOT_APPLICABLE: "Aucun numéro de série n'est visible sur les photos.",
      INCONCLUSIVE: unsettled('Numéro de série'),
    },
    TRACEABILITY_BATCH_PRINT_METHOD: {
      PASS: "Le lot et la date ont été imprimés après l'étiquette, comme attendu.",
      FAIL: "Le lot ou la date font partie de l'étiquette elle-même — signe potentiel de contrefaçon.",
      NOT_APPLICABLE: 'Le numéro de lot et la date ne sont pas visibles sur les photos.',
      INCONCLUSIVE: unsettled('Impression du lot et de la date'),
    },
    TRACEABILITY_SYMBOL_PROPORTIONS: {
      PASS: 'Les symboles légaux (PAO, point vert, Triman) ont les bonnes proportions.',
      FAIL: 'Des symboles légaux (PAO, point vert, Triman) sont déformés — signe potentiel de contrefaçon.',
      NOT_APPLICABLE: "Aucun symbole légal n'est lisible sur les photos.",
      INCONCLUSIVE: unsettled('Symboles légaux'),
    },
    CONTACT_INFO_MATCH: {
      PASS: 'Les coordonnées correspondent à celles de la marque.',
      FAIL: 'Les coordonnées diffèrent de celles de la marque — signe potentiel de contrefaçon.',
      NOT_APPLICABLE: WITHOUT_REFERENCE,
      INCONCLUSIVE: unsettled('Coordonnées de la marque'),
      WARNING: 'Les coordonnées diffèrent légèrement de celles de la page officielle.',
      NO_OFFICIAL_DATA: 'La page officielle consultée ne donne pas de coordonnées.',
    },
    ADDRESS_COMPLETENESS: {
      PASS: "L'adresse du responsable et le pays de fabrication sont indiqués.",
      FAIL: "L'adresse du responsable ou le pays de fabrication manque — signe potentiel de contrefaçon.",
      NOT_APPLICABLE:
        "La partie de l'emballage qui porte l'adresse n'est pas lisible sur les photos.",
      INCONCLUSIVE: unsettled('Adresse et pays de fabrication'),
    },
    TYPOGRAPHY_OFFICIAL_MATCH: {
      PASS: 'La typographie du logo est celle de la marque.',
      FAIL: "La typographie du logo n'est pas celle de la marque — signe potentiel de contrefaçon.",
      NOT_APPLICABLE: WITHOUT_REFERENCE,
      INCONCLUSIVE: unsettled('Typographie du logo'),
    },
    GLOBAL_LABEL_CONTENT_MATCH: {
      PASS: "Le contenu de l'étiquette correspond à l'étiquette officielle.",
      FAIL: "Le contenu de l'étiquette diffère de l'étiquette officielle — signe potentiel de contrefaçon.",
      NOT_APPLICABLE: WITHOUT_REFERENCE,
      INCONCLUSIVE: unsettled("Contenu de l'étiquette"),
    },
    LABEL_INTERNAL_CONSISTENCY: {
      PASS: "Le nom, la contenance et le lot concordent d'une photo à l'autre.",
      FAIL: "Des informations se contredisent d'une photo à l'autre — signe potentiel de contrefaçon.",
      NOT_APPLICABLE: "Aucune information n'est répétée sur plusieurs photos.",
      INCONCLUSIVE: unsettled('Accord entre les photos'),
    },
    DATE_COHERENCE: {
      PASS: 'Les dates de fabrication et de péremption sont cohérentes.',
      FAIL: 'Les dates imprimées sont impossibles (fabrication future, ou après la péremption) — signe potentiel de contrefaçon.',
      EXPIRED:
        "La date de péremption est passée : vérifie-la sur le produit, et ne l'utilise pas s'il est périmé.",
      PERHAPS_EXPIRED:
        'La date de péremption peut se lire de plusieurs façons, et le produit est peut-être périmé : demande au vendeur.',
      ONE_DATE: "Une seule date est lisible : il n'y a rien à lui comparer.",
      NOT_APPLICABLE: "Aucune date n'est lisible sur les photos.",
      INCONCLUSIVE: unsettled('Dates'),
    },
    SERIAL_CODE_REUSE: {
      PASS: "Ce numéro de série n'a été scanné par personne d'autre.",
      WARNING: "D'autres comptes ou boutiques ont déjà scanné ce numéro de série.",
      FAIL: 'Ce numéro de série a été scanné très souvent, dans plusieurs pays — signe potentiel de contrefaçon.',
      NOT_APPLICABLE: "Aucun numéro de série n'a été lu sur les photos.",
      INCONCLUSIVE: unavailable('Numéro de série'),
    },
  },
  inconsistencies: {
    gtinChecksumFailed: 'Le chiffre de contrôle du code-barres est faux.',
    visualInspectionFlagged: "L'aspect général du produit présente des anomalies.",
    qrDomainSuspicious: 'Le QR code mène à une adresse douteuse.',
    gtinMismatch: 'Les codes-barres lus ne sont pas ceux d’un même produit.',
    spellingErrorsDetected: "L'emballage contient des fautes suspectes.",
    fontAnomaliesDetected: 'Les polices de caractères sont irrégulières.',
    machineTranslationDetected: 'Des textes semblent traduits par une machine.',
    inciOrderSuspicious: "L'ordre des ingrédients n'est pas plausible.",
    inciNomenclatureSuspicious: "Des noms d'ingrédients sont mal écrits.",
    inciOfficialMatchSuspicious: 'Les ingrédients diffèrent de la formule officielle.',
    packagingPrintQualitySuspicious: "L'impression est de mauvaise qualité.",
    packagingAlignmentSuspicious: 'Des éléments graphiques sont mal alignés.',
    packagingFinishSuspicious: 'Les finitions du contenant sont négligées.',
    securityHologramSuspicious: "L'hologramme ou l'étiquette de sécurité semble imité.",
    securityTamperSealSuspicious: "Le sceau d'inviolabilité est abîmé ou refait.",
    securitySerialCodeSuspicious: 'Le numéro de série est anormal.',
    traceabilityBatchPrintMethodSuspicious:
      "Le lot ou la date font partie de l'étiquette elle-même.",
    traceabilitySymbolProportionsSuspicious: 'Des symboles légaux sont déformés.',
    contactInfoMatchSuspicious: 'Les coordonnées diffèrent de celles de la marque.',
    addressCompletenessSuspicious: "L'adresse du responsable ou le pays de fabrication manque.",
    typographyOfficialMatchSuspicious: "La typographie du logo n'est pas celle de la marque.",
    globalLabelContentMatchSuspicious: "L'étiquette diffère de l'étiquette officielle.",
    labelInternalConsistencySuspicious: "Des informations se contredisent d'une photo à l'autre.",
    dateCoherenceSuspicious:
      'Les dates de fabrication et de péremption ne peuvent pas être vraies.',
    serialCodeReuseWarning: "D'autres ont déjà scanné ce numéro de série.",
    serialCodeReuseSevere: 'Ce numéro de série a été scanné très souvent, dans plusieurs pays.',
    officialReferenceDivergence:
      'Un élément qui identifie le produit diffère de la page officielle de la marque.',
    officialReferenceWarning: "L'emballage diffère légèrement de la page officielle de la marque.",
    criticalRedFlags:
      'Une anomalie grave a été relevée sur les photos — vérifie-la sur le produit.',
    highRedFlags: 'Des anomalies à vérifier ont été relevées sur les photos.',
  },
  checkDetailsHint: 'Afficher le détail de cette vérification',
  evidence: {
    GTIN_CHECKSUM: {
      PASS: "Le code-barres {{gtin}} respecte l'algorithme de contrôle standard (checksum valide).",
      SEVERAL: 'Codes-barres lus : {{gtin}}.',
      FAIL: "Le code-barres {{gtin}} ne respecte pas l'algorithme de contrôle standard — un code fabriqué ou altéré en est la cause la plus probable.",
    },
    CATALOG_MATCH: {
      PASS: {
        VERIFIED_PAGE:
          'Ce produit correspond exactement à une fiche vendue par {{pageName}}, une boutique vérifiée sur {{brandName}}.',
        UNVERIFIED_PAGE:
          'Ce produit correspond à une fiche vendue par {{pageName}} sur {{brandName}}, une boutique pas encore vérifiée.',
      },
    },
    OPEN_BEAUTY_FACTS: {
      PASS: 'Ce produit est référencé dans une base de données publique de cosmétiques sous le nom « {{productName}} ».',
      OTHER_NAME:
        "Cette base donne au code-barres le nom « {{productName}} ». Si l'emballage porte celui d'un autre produit, demande au vendeur d'où il vient.",
    },
    QR_DOMAIN: {
      BRAND_SITE:
        'Le lien du QR code mène à {{domain}}, un site connu de la marque. Une copie peut porter le même lien : il ne suffit pas à la reconnaître.',
      UNKNOWN_SITE:
        "Le lien du QR code mène à {{domain}}. Nous ne savons pas si ce site est celui de la marque : ne juge pas le produit d'après lui seul.",
      PASS: 'Le lien du QR code pointe vers {{domain}}, une adresse chiffrée sans signe de détournement.',
      FAIL: "Le lien du QR code pointe vers {{domain}}, une cible non fiable (protocole non sécurisé, raccourcisseur d'URL connu, ou adresse réseau interne/privée) — signe potentiel de contrefaçon ou de détournement.",
    },
    SERIAL_CODE_REUSE: {
      WARNING:
        'Ce numéro de série a déjà été scanné dans {{countryCount}} pays différent(s). Rassure-toi que tu achètes ce produit dans le même pays.',
      FAIL: "Sois sûr·e du vendeur avant d'acheter ce produit.",
    },
  },
  artisanalDisclaimer:
    'Marque personnelle ou locale : prière de vérifier le produit avec attention.',
  extractedInfo: {
    title: "Informations détectées sur l'emballage",
    brand: 'Marque',
    productName: 'Produit',
    volume: 'Contenance',
    countryOfOrigin: 'Pays de fabrication',
    lotNumber: 'Numéro de lot',
    expirationDate: 'Date de péremption',
    manufacturingDate: 'Date de fabrication',
    legalSymbolsTitle: 'Mentions/symboles observés',
    distributorAddress: 'Adresse du distributeur/fabricant',
    contactEmail: 'E-mail de contact',
    contactPhone: 'Téléphone de contact',
    contactWebsite: 'Site web',
    serialCodeValue: 'Numéro de série',
  },
  serialCodeReuse: {
    showLocalitiesButton: 'Voir les Pays - Villes',
    localityCountryCity: '{{country}} — {{city}}',
    localityUnknown: 'Localité inconnue',
  },
  analysis: {
    suspiciousIntro:
      'Un élément qui identifie le produit (nom, ingrédients, contenance, fabricant, code-barres ou date) ne correspond pas. Ce n’est pas une preuve à lui seul : vérifie les points ci-dessous et le produit à la main avant de décider.',
    decisionAid:
      'Notre système t’aide à prendre la décision : vérifie aussi le produit toi-même avec les conseils en bas de cette page.',
    redFlagsTitle: 'Signaux d’alerte',
    severity: {
      LOW: 'Indice faible',
      MEDIUM: 'Anomalie',
      HIGH: 'Anomalie importante',
      CRITICAL: 'Anomalie grave',
    },
    location: 'Emplacement : {{location}}',
    positiveSignalsTitle: 'Signes d’une fabrication d’origine',
    variantNote:
      'Certains écarts pourraient venir d’une ancienne ou d’une nouvelle version de l’emballage, ou d’un autre marché.',
    summaryTitle: 'Ce que l’analyse a observé',
    photoCoverage_one: '{{described}} photo analysée sur {{count}}.',
    photoCoverage_other: '{{described}} photos analysées sur {{count}}.',
  },
};
