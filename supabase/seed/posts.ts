/** What the demo's people talk about, newest first. An author is a person's key or `page:` and a Page's. */
export interface DemoPost {
  /**
   * The same form of key names the writer of a comment and whoever shares a post, so a Page can do
   * all three. It is a plain string: the compiler doesn't notice a misspelled key. One person may
   * speak under two names, as `odile` and as `page:tressesodile`, and these count as different
   * authors.
   */
  by: string;
  /**
   * Plain text in which layout is made of characters: `\n\n` parts paragraphs, a single `\n` parts
   * the lines of a list, and numbers or bullets are typed out. Apostrophes are the curly ’,
   * because a straight one would end the single-quoted literal. Numbers in the words are tied to
   * nothing else in the list: « Il en reste neuf » stays as it is when the stock of `palette`
   * changes.
   */
  text: string;
  /**
   * Names of pictures, not paths or addresses. A name may serve several posts, as 'marche' and
   * 'couronne' do, and some, like 'serum', are also used as a product in `buy`. The order can
   * matter to the words around it: under the post with four hairstyles Estelle speaks of « la
   * deuxième », which is 'afro' as long as the array keeps its order, and the text itself counts
   * four heads. No entry gives both `photos` and `buy`, though the type would let it.
   */
  photos?: string[];
  /** The product whose photo is shown and bought, or another button. */
  buy?: string;
  /**
   * An entry has this or `buy`, not both; the type doesn't enforce it, so a new entry must keep to
   * it by hand. Where it is set, the author is a Page and the post has photos of its own. Unlike
   * the keys and picture names, a wrong value here is refused by the compiler.
   */
  button?: 'MESSAGE' | 'VISIT_SHOP';
  /**
   * Left out means the post is not limited to friends, so only the exception is written down:
   * Ornella's post about her little sister. Its author is a person rather than a Page, and it has
   * no `sharedBy`, which would carry it beyond her friends.
   */
  friendsOnly?: boolean;
  /** How much of the demo's people like it, from 0 to 1. */
  liked?: number;
  /**
   * First-level comments in the order of the conversation; answers are nested inside the comment
   * they belong to and not listed here. The order carries meaning, since later comments may react
   * to earlier ones. Left out where nobody reacts, as under Mireille's post on coconut oil that
   * set overnight, so a reader of the list has to cope with undefined.
   */
  comments?: DemoComment[];
  /**
   * Each share is a tuple of its own, with one item or two: who shares, then the words added, if
   * there are any. Dr Mabiala's post on creams for dark spots has three: `fatou` adds a sentence,
   * `page:lemiroir` and `christelle` add none. A single share still needs both pairs of brackets,
   * `[['ornella']]`, because a bare string doesn't fit the tuple. In the entries below nobody
   * shares their own post, or the same post twice.
   */
  sharedBy?: [by: string, comment?: string][];
}
/**
 * Two strings, then as many answers as wanted, each of the same shape, so a thread can go to any
 * depth and is best read by a function that calls itself on `answers`. Under the shea harvest post
 * `ornella` asks about Brazzaville, the Page answers inside her tuple, and her thanks sit inside
 * the Page's: three levels. Mind the closing bracket: an answer placed after it still compiles but
 * becomes a separate comment, next to the one it was meant for.
 */
export type DemoComment = [by: string, text: string, ...answers: DemoComment[]];

/**
 * No entry has a date, so its place in the array is the only sign of its age: a new post goes at
 * the top, and moving one changes when it seems to have been written. Some texts depend on this.
 * Clarisse's welcome, the « Première publication ici » of `page:aichaenvrai` and Aminata's first
 * jar sold stand near the end because they are among the oldest, and an older post of that Page
 * below its first one would contradict it. `liked` is given throughout, from 0.55 to 1.
 */
export const POSTS: DemoPost[] = [
  {
    by: 'aicha',
    text: 'Trois villes, trois types de cheveux, une seule salle de bain. On a fini à deux heures du matin et personne n’a retrouvé son peigne.\n\nÀ refaire !',
    photos: ['amies'],
    liked: 0.9,
    comments: [
      [
        'fatou',
        'Mon peigne est dans ta valise, Aïcha. Je le sais, tu le sais.',
        ['aicha', 'Quel peigne ? 👀'],
      ],
      ['christelle', 'La prochaine fois je prends mon lundi.'],
      ['page:lacasekarite', 'On fournit le karité, vous fournissez les rires.'],
    ],
  },
  {
    by: 'page:lacasekarite',
    text: 'La nouvelle récolte est arrivée de Korhogo ce matin.\n\nCette année les noix ont séché plus longtemps, le beurre est plus ferme et il fond encore mieux sur la peau. Quarante pots pour commencer, les femmes de la coopérative préparent déjà la suite.',
    buy: 'karite',
    liked: 0.8,
    comments: [
      [
        'ornella',
        'Vous envoyez à Brazzaville ?',
        [
          'page:lacasekarite',
          'Oui, chaque vendredi. Compte cinq jours.',
          ['ornella', 'Parfait, je prends deux pots.'],
        ],
      ],
      ['mireille', 'La couleur est magnifique, on voit qu’il n’a pas été blanchi.'],
    ],
  },
  {
    by: 'ornella',
    text: 'Quelqu’un connaît une bonne adresse pour faire couper ses pointes à Brazza ? Quelqu’un qui coupe les pointes, hein. Pas la moitié de ma vie.',
    liked: 0.7,
    comments: [
      [
        'odile',
        'Passe au salon samedi avant dix heures, ma fille. Je coupe un centimètre et je te montre les cheveux par terre.',
        ['ornella', 'Maman Odile, je vous fais confiance les yeux fermés.'],
      ],
      ['junior', '« Juste les pointes », la plus grande arnaque du siècle 😂'],
    ],
  },
  {
    by: 'page:drmabiala',
    text: 'On me demande souvent quelle crème « enlève » les taches. Voici ce que je réponds en consultation.\n\n1. Une tache laissée par un bouton s’efface seule en trois à six mois, si on ne la touche pas.\n2. Sans protection solaire, aucun soin ne tient ses promesses.\n3. Une crème sans liste d’ingrédients, vendue au bord de la route, qui éclaircit en une semaine : c’est non. Elle peut contenir du mercure ou des corticoïdes, et les dégâts restent.\n\nSi une tache change de forme, de couleur ou saigne, viens nous voir sans attendre.',
    photos: ['solaire'],
    button: 'MESSAGE',
    liked: 0.95,
    comments: [
      ['fatou', 'Le point 3 devrait être affiché dans tous les marchés.'],
      ['christelle', 'Je vois les conséquences à l’hôpital chaque semaine. Merci docteur.'],
      [
        'serge',
        'Et quand la liste existe, lisez-la : l’hydroquinone se cache parfois sous d’autres noms.',
      ],
    ],
    sharedBy: [['fatou', 'À lire et à faire lire.'], ['page:lemiroir'], ['christelle']],
  },
  {
    by: 'page:tressesodile',
    text: 'Quatre têtes, quatre humeurs. Laquelle pour les fêtes ?',
    photos: ['couronne', 'afro', 'chignon', 'foulard'],
    liked: 0.85,
    comments: [
      [
        'ornella',
        'La couronne ! Combien de temps il faut ?',
        ['page:tressesodile', 'Une heure quarante, café compris.'],
      ],
      ['estelle', 'La deuxième avec un rouge brique, je vois déjà la mariée.'],
      ['aicha', 'Le foulard, toujours le foulard.'],
    ],
  },
  {
    by: 'junior',
    text: 'Non, mes locs ne « sentent » pas. Oui, je les lave toutes les deux semaines. Non, tu ne peux pas toucher. Bonne journée à tous.',
    liked: 0.9,
    comments: [
      ['odile', 'Et on les sèche bien, mon fils !', ['junior', 'Toujours, maman Odile.']],
      ['serge', 'La troisième phrase devrait être sur un tee-shirt.'],
    ],
  },
  {
    by: 'page:sikamakeup',
    text: 'Sept teintes de fond de teint, de la plus claire à la plus profonde, et pas une seule qui vire au gris.\n\nPour trouver la tienne : pose un trait sur la mâchoire, sors à la lumière du jour, attends dix minutes. Celle qui disparaît est la bonne.',
    photos: ['teints'],
    button: 'VISIT_SHOP',
    liked: 0.8,
    comments: [
      ['mireille', 'Enfin des teintes après « caramel » !'],
      [
        'christelle',
        'La cinquième, c’est moi. Elle existe en petit format ?',
        ['page:sikamakeup', 'Oui, en échantillon au studio. Passe quand tu veux.'],
      ],
    ],
  },
  {
    by: 'fatou',
    text: 'Petit jeu de pharmacienne : sur l’étiquette, les ingrédients vont du plus présent au moins présent. Si l’huile précieuse arrive après le parfum, tu paies surtout le parfum.',
    liked: 0.85,
    comments: [
      ['aicha', 'Je viens de retourner tous mes flacons. Je suis en colère.'],
      ['ornella', 'Merci, je ne regarderai plus jamais mon « lait à l’argan » pareil.'],
    ],
    sharedBy: [['ornella']],
  },
  {
    by: 'patrick',
    text: 'Rentré de reportage par le fleuve. Trois heures de pirogue, zéro réseau, et un piroguier qui m’a expliqué comment sa femme fait son huile de palmiste. Le meilleur entretien de l’année, et je n’avais plus de batterie.',
    photos: ['fleuve'],
    liked: 0.75,
    comments: [
      ['odile', 'Le carnet, mon fils. Le carnet n’a pas de batterie.'],
      ['page:perleogooue', 'On veut la recette !'],
    ],
  },
  {
    by: 'page:ndolobeaute',
    text: 'Il revient, et son prix baisse jusqu’à dimanche.\n\nNotre sérum à la vitamine C unifie le teint, il ne l’éclaircit pas : ta couleur reste la tienne. Le flacon est ambré pour protéger la formule de la lumière, garde-le loin de la fenêtre.',
    buy: 'serum',
    liked: 0.65,
    comments: [
      ['grace', 'Rappel utile : le matin, et toujours avec une protection solaire par-dessus.'],
      [
        'ornella',
        'Il convient aux peaux mixtes ?',
        [
          'page:ndolobeaute',
          'Oui, il est sans huile. Commence un jour sur deux la première semaine.',
        ],
      ],
    ],
  },
  {
    by: 'christelle',
    text: 'Douze heures de garde, puis six heures de tresses. Mes pieds ont démissionné mais ma tête est prête pour un mois.',
    photos: ['tresses'],
    liked: 0.85,
    comments: [
      ['aicha', 'Ces perles dorées !!'],
      [
        'page:tressesodile',
        'Beau travail, les raies sont bien droites. Pense à huiler le cuir chevelu.',
        ['christelle', 'C’est noté, cheffe.'],
      ],
    ],
  },
  {
    by: 'page:aichaenvrai',
    text: 'Un mois de masque avocat et miel sur mes boucles. Verdict honnête.\n\nLe bien : elles brillent, elles se démêlent mieux, et ça coûte le prix d’un avocat.\nLe moins bien : si tu ne mixes pas assez, tu retrouves du vert dans ton oreille à la réunion de neuf heures.\n\nMa recette : un demi-avocat très mûr, une cuillère de miel, une cuillère d’huile de coco. Vingt minutes, puis on rince longtemps. Très longtemps.',
    photos: ['masque'],
    liked: 0.8,
    comments: [
      ['ornella', 'Le vert dans l’oreille, je me sens moins seule.'],
      [
        'mireille',
        'Passe-le au tamis, ça change tout.',
        ['page:aichaenvrai', 'Tu aurais pu me le dire il y a un mois 😅'],
      ],
    ],
  },
  {
    by: 'odile',
    text: 'À toutes les mamans : une tresse qui fait pleurer est une tresse trop serrée. Les cheveux tombent d’abord sur les tempes, et ils ne reviennent pas toujours.',
    liked: 0.95,
    comments: [
      ['grace', 'Je confirme, et je vous envoie mes patientes.'],
      ['estelle', 'Ma tante doit lire ça.'],
    ],
    sharedBy: [['grace', 'Trente ans de sagesse en deux phrases.']],
  },
  {
    by: 'page:perleogooue',
    text: 'Samedi au marché de Louis : venez sentir la différence entre une huile pressée cette semaine et une huile qui a voyagé six mois. On a des cotons, des petites cuillères et beaucoup de choses à raconter.',
    photos: ['marche'],
    liked: 0.6,
    comments: [
      [
        'patrick',
        'Vous me gardez un flacon ? Je passe par Libreville fin du mois.',
        ['page:perleogooue', 'Mis de côté, à ton nom.'],
      ],
    ],
  },
  {
    by: 'estelle',
    text: 'La mariée de ce matin a ri tout le long du maquillage. J’ai refait trois fois le trait d’œil et c’était le plus beau métier du monde.',
    liked: 0.8,
    comments: [['aminata', 'Et tu as pleuré à quelle heure ?', ['estelle', 'Neuf heures douze.']]],
  },
  {
    by: 'page:lemiroir',
    text: 'PORTRAIT. Elle a appris à tresser sur les racines du manguier de la cour, parce que sa grande sœur refusait de prêter sa tête.\n\nTrente ans plus tard, Odile Tchikaya coiffe trois générations de la même famille à Poto-Poto. Elle ne prend pas de rendez-vous par téléphone : « Si tu viens, c’est que tu as le temps. Si tu n’as pas le temps, je ne commence pas. »\n\nElle nous a reçus entre deux clientes, un peigne dans la main, un beignet dans l’autre.',
    photos: ['salon'],
    liked: 0.85,
    comments: [
      [
        'ornella',
        'L’histoire du manguier, je l’ai entendue cent fois et elle me fait toujours rire.',
      ],
      [
        'odile',
        'Tu as oublié d’écrire que tu as mangé quatre beignets.',
        ['patrick', 'Le secret des sources est sacré.'],
      ],
    ],
    sharedBy: [['ornella', 'Ma coiffeuse est célèbre !'], ['mireille']],
  },
  {
    by: 'mireille',
    text: 'Mon huile de coco a figé cette nuit. Ce n’est pas un défaut, c’est la climatisation. Le flacon dans un bol d’eau tiède et on n’en parle plus.',
    liked: 0.55,
  },
  {
    by: 'page:sikamakeup',
    text: 'Le rouge qui a survécu à un mariage de neuf heures, un plat de gombo et une chorale.',
    buy: 'rouges',
    liked: 0.75,
    comments: [
      ['christelle', 'Le test du gombo devrait être obligatoire.'],
      ['fatou', 'La teinte prune existe toujours ?', ['page:sikamakeup', 'Il en reste quatre !']],
    ],
  },
  {
    by: 'serge',
    text: 'Ma fille de six ans a demandé si ma crème solaire « marche aussi contre les mauvaises notes ». Je cherche la molécule.',
    liked: 0.9,
    comments: [
      ['grace', 'Si tu la trouves, je la prescris.'],
      ['christelle', 'Elle ira loin, cette petite.'],
    ],
  },
  {
    by: 'ornella',
    text: 'Ma routine du soir, pour celles qui demandent. Quatre gestes, moins de 15 000 francs en tout, et ça dure trois mois.\n\n• Huile pour retirer la journée\n• Savon doux, dans les mains\n• Gel d’aloe sur peau humide\n• Un peu de karité sur les zones sèches\n\nLe reste, c’est du sommeil.',
    photos: ['nuit', 'routine'],
    liked: 0.8,
    comments: [
      ['aicha', '« Le reste, c’est du sommeil » : je l’encadre.'],
      ['fatou', 'Le bon ordre, les bons produits. Dix sur dix.'],
      [
        'junior',
        'Ça marche aussi pour les hommes ou on a droit qu’au savon ?',
        ['ornella', 'La peau ne sait pas si tu as une barbe, Junior.'],
      ],
    ],
  },
  {
    by: 'page:lacasekarite',
    text: 'Les commandes de la semaine partent cet après-midi : Bouaké, Yamoussoukro, Ouagadougou, et pour la première fois Nouakchott.\n\nChaque colis part avec un petit mot écrit à la main. Oui, même quand il y en a soixante.',
    photos: ['colis'],
    button: 'VISIT_SHOP',
    liked: 0.7,
    comments: [
      ['estelle', 'J’ai gardé le mien sur mon miroir.'],
      ['fatou', 'C’est moi qui écris ceux du mercredi, pardon pour mon écriture.'],
    ],
  },
  {
    by: 'aminata',
    text: 'Ma grand-mère disait : le karité se mérite. Il faut trois kilos de noix et une journée de bras pour un kilo de beurre. Quand on discute le prix, je pense à ses bras.',
    liked: 0.95,
    comments: [
      ['mireille', 'Je te lis et je pense à ma mère.'],
      [
        'patrick',
        'J’aimerais en parler dans le magazine, si tu veux bien.',
        ['aminata', 'Avec plaisir, viens à Korhogo.'],
      ],
    ],
  },
  {
    by: 'junior',
    text: 'Six mois d’huile de barbe, tous les soirs. Ma barbe n’a pas poussé plus vite, elle a juste arrêté de gratter. Et ça, personne ne te le dit : le but n’est pas la longueur, c’est la paix.',
    photos: ['barbe'],
    liked: 0.65,
    comments: [
      ['serge', 'Validé par un barbu chimiste.'],
      ['patrick', 'La marque du peigne ?', ['junior', 'Celui de mon grand-père, désolé.']],
    ],
  },
  {
    by: 'page:drmabiala',
    text: 'Le savon noir nettoie bien. Deux fois par jour, il nettoie trop. Si ta peau tire après la douche, espace.',
    liked: 0.75,
    comments: [['ornella', 'Voilà pourquoi !']],
  },
  {
    by: 'page:ndolobeaute',
    text: 'On l’a testée à midi, au marché, en plein mois de mars. Pas de masque blanc, pas de visage qui brille sur les photos.\n\nLa peau noire se protège mieux du soleil que la peau claire, mais elle marque davantage. La protection, c’est ce qui empêche les taches de s’installer.',
    buy: 'solaire',
    liked: 0.7,
    comments: [
      ['aicha', 'Sur les photos de mariage, c’est la seule qui ne me transforme pas en fantôme.'],
      ['grace', 'Deux doigts de crème, pas un petit pois !'],
    ],
    sharedBy: [['aicha']],
  },
  {
    by: 'page:aichaenvrai',
    text: 'J’ai compté : cinq pagnes, une seule paire de créoles. Qui a dit qu’il fallait changer de bijoux tous les jours ?',
    photos: ['pagnes'],
    liked: 0.7,
    comments: [
      [
        'mireille',
        'Celui avec les soleils, il vient d’où ?',
        ['page:aichaenvrai', 'Du marché HLM, troisième allée, la dame au parasol vert.'],
      ],
    ],
  },
  {
    by: 'christelle',
    text: 'Conseil d’infirmière : les ongles très longs et les gants ne sont pas amis. Court, propre, coloré, et tout le monde est content.',
    photos: ['ongles'],
    liked: 0.6,
    comments: [['estelle', 'Ce blanc crème au milieu, j’adore.']],
  },
  {
    by: 'page:sikamakeup',
    text: 'Rouge piment, mangue, bleu de nuit, vert bouteille… La collection est inspirée des étals de Dantokpa, un samedi à sept heures du matin, avant la chaleur.',
    buy: 'vernis',
    liked: 0.6,
    comments: [['christelle', 'Le vert bouteille, s’il te plaît !']],
  },
  {
    by: 'fatou',
    text: 'Examen de pharmacognosie demain. Si quelqu’un a une question sur le neem, le moringa ou le sommeil, c’est maintenant.',
    liked: 0.6,
    comments: [
      ['serge', 'Courage ! Respire, relis, dors.'],
      ['aminata', 'On croise les doigts au magasin.', ['fatou', 'Merci patronne 🥹']],
    ],
  },
  {
    by: 'page:perleogooue',
    text: 'De la fleur au bol : on rince l’hibiscus, on le laisse infuser une nuit, on filtre. Le matin, c’est la plus jolie eau de rinçage du monde, et les cheveux noirs prennent un reflet de cerise au soleil.',
    photos: ['hibiscus'],
    button: 'MESSAGE',
    liked: 0.75,
    comments: [
      [
        'ornella',
        'Ça tache la serviette ?',
        ['page:perleogooue', 'Oui ! Prends une vieille, foncée.'],
      ],
      ['fatou', 'Et c’est légèrement acide, les écailles se referment. La chimie approuve.'],
    ],
  },
  {
    by: 'patrick',
    text: 'Question sérieuse : à partir de combien de crèmes une salle de bain devient-elle une boutique ? Je demande pour quelqu’un qui habite chez moi.',
    liked: 0.8,
    comments: [
      ['ornella', 'Tant qu’on voit le lavabo, ça va.'],
      ['estelle', 'Le lavabo est une étagère comme les autres.'],
    ],
  },
  {
    by: 'page:tressesodile',
    text: 'Mercredi, c’est le jour des enfants. On démêle avec les doigts, on raconte une histoire par rangée, et celle qui ne pleure pas choisit les perles. Celle qui pleure aussi.',
    photos: ['chignon'],
    liked: 0.9,
    comments: [
      ['serge', 'Mes filles veulent déménager à Brazzaville.'],
      ['christelle', '« Celle qui pleure aussi » 😭❤️'],
    ],
  },
  {
    by: 'mireille',
    text: 'Trois semaines sans chaleur sur les cheveux. Le fer à lisser me regarde depuis l’étagère. Je ne céderai pas.',
    liked: 0.65,
    comments: [
      ['aicha', 'Cache-le chez la voisine.'],
      ['mireille', 'La voisine, c’est la tentatrice.'],
    ],
  },
  {
    by: 'page:lemiroir',
    text: 'ENQUÊTE. Nous avons acheté onze crèmes « éclat express » dans quatre marchés de Kinshasa. Sept n’avaient aucune adresse de fabricant. Deux affichaient le même numéro de lot, imprimé à la main.\n\nAvant d’acheter, trois réflexes : chercher la liste des ingrédients, vérifier la date, et se méfier des promesses en jours. La suite la semaine prochaine, avec les réponses des vendeurs.',
    photos: ['marche'],
    liked: 0.85,
    comments: [
      ['grace', 'Un travail nécessaire. Je suis disponible pour relire la partie médicale.'],
      ['fatou', 'Le même numéro de lot… je suis sans voix.'],
      [
        'page:ndolobeaute',
        'Et pendant ce temps, on paie des laboratoires pour prouver qu’on est propres. Merci de le montrer.',
      ],
    ],
    sharedBy: [['page:drmabiala', 'Lisez, et parlez-en autour de vous.'], ['serge'], ['fatou']],
  },
  {
    by: 'estelle',
    text: 'Le secret d’un teint qui tient sous 33 degrés ? Moins de matière, mieux posée. Et un éventail.',
    liked: 0.7,
  },
  {
    by: 'page:sikamakeup',
    text: 'Latérite. Six fards, couleur de nos routes après la pluie, et un rose qu’on n’attendait pas.\n\nIl en reste neuf, et le fournisseur ne promet rien avant février.',
    buy: 'palette',
    liked: 0.65,
    comments: [
      ['aicha', 'Le rose, au centre de la paupière, avec le doigt. De rien.'],
      ['ornella', 'Mon portefeuille dit non, mon cœur dit « ajouter au panier ».'],
    ],
  },
  {
    by: 'ornella',
    text: 'Aujourd’hui ma petite sœur a refusé qu’on lui défrise les cheveux. Elle a dit : « Je veux les mêmes que toi. » J’ai fait semblant d’avoir quelque chose dans l’œil.',
    friendsOnly: true,
    liked: 1,
    comments: [
      ['christelle', 'Moi aussi j’ai quelque chose dans l’œil.'],
      ['odile', 'Embrasse-la. Et amène-la mercredi.'],
      ['aicha', 'Tu vois, on te regarde.'],
    ],
  },
  {
    by: 'page:lacasekarite',
    text: 'Notre savon noir n’est pas noir, il est brun. Il n’est pas parfait, il est coupé à la main. Il ne sent pas la rose, il sent le feu de bois et le cacao.\n\nOn nous a proposé d’y ajouter du colorant. On a dit non merci.',
    buy: 'savon-noir',
    liked: 0.7,
    comments: [
      ['patrick', 'Je n’achète plus que celui-là.'],
      ['fatou', 'Une fois par jour, pas plus !'],
    ],
  },
  {
    by: 'serge',
    text: 'On me demande pourquoi mes crèmes ne « font pas blanchir ». Parce que je fabrique des soins, pas des regrets.',
    liked: 0.95,
    comments: [
      ['grace', '👏🏾👏🏾👏🏾'],
      ['aminata', 'À imprimer sur la boîte.'],
    ],
    sharedBy: [['aminata'], ['page:aichaenvrai', 'Voilà. C’est tout.']],
  },
  {
    by: 'aicha',
    text: 'Retour aux sources : ma coiffure de fac, en dix minutes, avec trois épingles et un élastique qui a vu des choses.',
    photos: ['afro'],
    liked: 0.75,
    comments: [
      ['junior', 'Le volume !!'],
      ['mireille', 'Quelle huile ?', ['aicha', 'La tienne, Mireille. Toujours la tienne.']],
    ],
  },
  {
    by: 'page:drmabiala',
    text: 'Un gommage par semaine, pas un par jour. Ta peau n’est pas une casserole.',
    liked: 0.9,
    comments: [
      ['ornella', 'Je me sens visée.'],
      ['estelle', 'Je l’ai lu à voix haute au studio, silence total.'],
    ],
    sharedBy: [['estelle']],
  },
  {
    by: 'page:ndolobeaute',
    text: 'La fleur blanche d’hibiscus pousse derrière notre atelier. On la cueille avant huit heures, on la fait infuser dans l’huile, et trois semaines plus tard elle devient ce lait du soir.',
    buy: 'lait',
    liked: 0.55,
    comments: [
      [
        'mireille',
        'L’odeur doit être douce.',
        ['page:ndolobeaute', 'Très légère, elle ne gêne pas le parfum.'],
      ],
    ],
  },
  {
    by: 'junior',
    text: 'Mon coiffeur a demandé « comme d’habitude ? ». Je lui ai rappelé que je ne coupe pas mes cheveux depuis 2019. On a bu un jus et je suis rentré.',
    liked: 0.8,
    comments: [['ornella', 'L’amitié, la vraie.']],
  },
  {
    by: 'page:perleogooue',
    text: 'Un conseil qui ne coûte rien : l’huile ne remplace pas l’eau. Elle la garde. Donc d’abord tu mouilles, ensuite tu huiles. Jamais l’inverse.',
    photos: ['coco'],
    liked: 0.8,
    comments: [
      ['ornella', 'Dix ans que je fais l’inverse.'],
      ['odile', 'Voilà. Merci Mireille.'],
    ],
    sharedBy: [['odile']],
  },
  {
    by: 'christelle',
    text: 'J’ai dit à une patiente que sa peau était belle. Elle m’a répondu que c’était la première fois qu’on le lui disait. Elle a soixante-deux ans. Dites-le plus souvent.',
    liked: 1,
    comments: [
      ['grace', 'Merci d’être là, Christelle.'],
      ['odile', 'Alors je te le dis : tu es belle, ma fille.'],
      ['fatou', 'Je vais appeler ma mère.'],
    ],
    sharedBy: [['grace'], ['aminata', 'Dites-le plus souvent.']],
  },
  {
    by: 'page:aichaenvrai',
    text: 'Les six produits que j’ai vraiment finis cette année. Finis, pas « adorés pendant trois jours ».\n\nMon astuce pour ne plus gaspiller : j’écris la date d’ouverture au feutre sous le pot. Si après trois mois il est plein, il part chez ma cousine.',
    photos: ['routine'],
    liked: 0.7,
    comments: [
      ['fatou', 'L’idée du feutre, je la prends.'],
      ['page:lemiroir', 'Ta cousine accepte les candidatures ?'],
    ],
  },
  {
    by: 'fatou',
    text: 'J’ai validé mon examen ! Le neem, le moringa et moi vous remercions.',
    liked: 1,
    comments: [
      ['aminata', 'Samedi, c’est moi qui invite !'],
      ['christelle', 'Je le savais ! Bravo docteur.'],
      [
        'serge',
        'Un stage t’attend à Douala quand tu veux.',
        ['fatou', 'Sérieusement ?! Je vous écris.'],
      ],
    ],
  },
  {
    by: 'page:tressesodile',
    text: 'Le foulard de nuit n’est pas une vieille mode. Le coton boit l’huile de tes cheveux, le satin la laisse tranquille. Une taie en satin fait aussi bien, pour celles qui bougent.',
    photos: ['foulard'],
    liked: 0.75,
    comments: [
      [
        'aicha',
        'Le mien finit toujours sous le lit.',
        ['page:tressesodile', 'Alors la taie, ma fille.'],
      ],
    ],
  },
  {
    by: 'patrick',
    text: 'Un lecteur m’écrit : « La beauté, ce n’est pas un sujet sérieux. » C’est un marché, une chimie, un héritage et parfois un poison. Je continue.',
    liked: 0.85,
    comments: [
      ['grace', 'Et surtout une question de santé publique.'],
      ['aminata', 'Et de dignité.'],
    ],
  },
  {
    by: 'mireille',
    text: 'L’aloe du jardin a enfin donné. Trois feuilles, une cuillère, dix minutes de patience, et ma peau a oublié la plage d’hier.',
    photos: ['aloe'],
    liked: 0.65,
    comments: [
      [
        'fatou',
        'Pense à laisser couler le suc jaune avant, il irrite.',
        ['mireille', 'Toujours, la tête en bas dans un verre.'],
      ],
    ],
  },
  {
    by: 'estelle',
    text: 'Recherche modèle à la peau très foncée pour tester trois nouvelles teintes à Cotonou. On te maquille, on te nourrit, et tu repars avec la tienne.',
    liked: 0.6,
    comments: [
      ['page:sikamakeup', 'Il y aura du jus de bissap.'],
      ['mireille', 'Si seulement Libreville était à côté…'],
    ],
  },
  {
    by: 'page:lemiroir',
    text: 'GESTES. La couronne tressée, en cinq étapes, racontée par celles qui la portent.\n\nOn sépare, on plaque avec un peu de gel d’aloe, on tresse vers le haut sans tirer, on croise derrière, on cache les pointes. La première fois dure une heure. La dixième, quinze minutes.',
    photos: ['couronne'],
    liked: 0.8,
    comments: [
      ['ornella', 'Étape trois : appeler Maman Odile.'],
      ['christelle', 'Sauvegardé.'],
    ],
  },
  {
    by: 'odile',
    text: 'On m’a offert un téléphone. J’ai appris à mettre des photos. Maintenant ma petite-fille veut que j’arrête.',
    liked: 1,
    comments: [
      ['ornella', 'N’arrêtez jamais, Maman Odile.'],
      ['patrick', 'Bienvenue parmi nous !'],
      ['junior', 'La légende est en ligne 🙌🏾'],
    ],
  },
  {
    by: 'page:ndolobeaute',
    text: 'Nos deux promesses tiennent sur l’étiquette : tout ce qu’il y a dans le flacon est écrit dessus, et tout ce qui est écrit dessus est dans le flacon.\n\nUne question sur un ingrédient ? Écris-nous, un chimiste te répond. Souvent c’est Serge, entre deux biberons.',
    photos: ['serum', 'solaire', 'lait'],
    button: 'MESSAGE',
    liked: 0.7,
    comments: [['serge', 'Les biberons, c’est fini depuis quatre ans, mais le cœur y est.']],
  },
  {
    by: 'clarisse',
    text: 'Bienvenue à toutes et à tous. Ici on demande, on partage, on se corrige gentiment. Un doute sur un contenu ? Signale-le, une vraie personne le lira.',
    liked: 0.8,
    comments: [
      ['ornella', 'Merci à l’équipe !'],
      ['aminata', 'Heureuse d’être là.'],
    ],
  },
  {
    by: 'page:aichaenvrai',
    text: 'Première publication ici, première promesse : si un produit ne m’a rien fait, je dirai qu’il ne m’a rien fait. Même si le flacon est très, très joli.',
    photos: ['rouges'],
    liked: 0.75,
    comments: [['fatou', 'Je m’abonne pour la dernière phrase.']],
  },
  {
    by: 'aminata',
    text: 'Premier pot vendu en ligne ce matin, à une cliente de San-Pédro que je n’ai jamais vue. J’ai dansé toute seule dans l’entrepôt.',
    liked: 0.95,
    comments: [
      ['estelle', 'La vidéo. Maintenant.', ['aminata', 'Jamais.']],
      ['aicha', 'Et ce n’est que le premier !'],
    ],
  },
];
