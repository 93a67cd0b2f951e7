/*
 * Writes the demo shops' own data onto products, people and Pages that already have ids. The
 * constants hold the content, and one add function per subject turns it into rows. The constants
 * name people by key, Pages by key with a `page:` prefix, and products by their photo; `ids` and
 * `products` translate these names into row ids. `fillShops` passes the same `Demo` to each step
 * and awaits them in turn on one `tx`. A misspelt name is not caught here: the lookup yields
 * undefined, which goes on to the insert. Dates are counted back from the moment of seeding.
 */
import type { Tx } from '../../local/db.ts';
import { type Ids, insert } from './members.ts';

/**
 * `role` and `flag` are tuples that `addCompositions` takes apart by position, so their parts
 * can't be swapped. An ingredient without `flag` gets no row in `ingredient_flags`.
 */
interface DemoIngredient {
  inci: string;
  also?: string[];
  role: [fr: string, about: [fr: string, en: string]];
  flag?: [level: 'RED' | 'ORANGE' | 'NEUTRAL', fr: string, en: string, regulation?: string];
}

/**
 * The keys stay inside this seed: `COMPOSITIONS` uses them to point at an ingredient, and only the
 * values are stored. They are separate from product names, so `karite` here is the ingredient
 * while `karite` as a key of `COMPOSITIONS` is the product.
 */
const INGREDIENTS: Record<string, DemoIngredient> = {
  eau: {
    inci: 'Aqua',
    also: ['Eau'],
    role: ['Solvant', ['La base de la plupart des soins.', 'The base of most products.']],
  },
  karite: {
    inci: 'Butyrospermum Parkii Butter',
    also: ['Beurre de karité', 'Shea butter'],
    role: [
      'Émollient',
      [
        'Nourrit la peau et limite la perte d’eau.',
        'Nourishes the skin and keeps moisture from leaving it.',
      ],
    ],
  },
  coco: {
    inci: 'Cocos Nucifera Oil',
    also: ['Huile de coco', 'Coconut oil'],
    role: [
      'Émollient',
      [
        'Gaine la fibre du cheveu. Peut boucher les pores des visages à imperfections.',
        'Coats the hair fibre. May clog the pores of blemish-prone faces.',
      ],
    ],
  },
  palmiste: {
    inci: 'Elaeis Guineensis Kernel Oil',
    also: ['Huile de palmiste'],
    role: ['Agent lavant', ['Donne la mousse du savon.', 'Makes soap foam.']],
  },
  cacao: {
    inci: 'Theobroma Cacao Shell Powder',
    also: ['Cosse de cacao'],
    role: ['Exfoliant', ['Polit la peau en douceur.', 'Gently polishes the skin.']],
  },
  glycerine: {
    inci: 'Glycerin',
    also: ['Glycérine'],
    role: ['Hydratant', ['Attire l’eau dans la peau.', 'Draws water into the skin.']],
  },
  vitamineC: {
    inci: 'Ascorbyl Glucoside',
    also: ['Vitamine C stabilisée'],
    role: ['Antioxydant', ['Aide à unifier le teint.', 'Helps to even out the complexion.']],
  },
  octocrylene: {
    inci: 'Octocrylene',
    role: ['Filtre UV', ['Protège des UVB.', 'Protects from UVB.']],
    flag: [
      'ORANGE',
      'Peut irriter les peaux sensibles, et se dégrade avec le temps : respecte la date de péremption.',
      'May irritate sensitive skin and degrades with time: mind the expiry date.',
      'Règlement (CE) 1223/2009, annexe VI',
    ],
  },
  parfum: {
    inci: 'Parfum',
    also: ['Fragrance'],
    role: ['Parfum', ['Donne son odeur au produit.', 'Gives the product its scent.']],
    flag: [
      'ORANGE',
      'Première cause d’allergie aux cosmétiques.',
      'The most frequent cause of allergies to cosmetics.',
    ],
  },
  aloe: {
    inci: 'Aloe Barbadensis Leaf Juice',
    also: ['Aloe vera'],
    role: ['Apaisant', ['Calme les peaux échauffées.', 'Soothes heated skin.']],
  },
  phenoxyethanol: {
    inci: 'Phenoxyethanol',
    role: [
      'Conservateur',
      ['Empêche les bactéries de se développer.', 'Keeps bacteria from growing.'],
    ],
    flag: [
      'NEUTRAL',
      'Autorisé jusqu’à 1 %.',
      'Permitted up to 1%.',
      'Règlement (CE) 1223/2009, annexe V',
    ],
  },
  hydroquinone: {
    inci: 'Hydroquinone',
    role: [
      'Dépigmentant',
      ['Bloque la production de mélanine.', 'Stops the production of melanin.'],
    ],
    flag: [
      'RED',
      'Brûlures, taches définitives et passage dans le sang. Réservée à l’usage médical.',
      'Burns, lasting stains, and it enters the blood. For medical use only.',
      'Règlement (CE) 1223/2009, annexe II',
    ],
  },
  mercure: {
    inci: 'Mercury',
    also: ['Mercure', 'Calomel'],
    role: [
      'Dépigmentant',
      [
        'Métal lourd toxique pour les reins et les nerfs.',
        'A heavy metal, toxic to kidneys and nerves.',
      ],
    ],
    flag: [
      'RED',
      'Interdit dans tous les cosmétiques.',
      'Banned from all cosmetics.',
      'Convention de Minamata',
    ],
  },
};

/** By the product's photo. A name that is no ingredient's key waits to be recognised. */
const COMPOSITIONS: Record<string, string[]> = {
  karite: ['karite', 'Huile de baobab'],
  'savon-noir': ['eau', 'palmiste', 'karite', 'cacao', 'Cendre de cosse de cacao'],
  serum: ['eau', 'vitamineC', 'glycerine', 'aloe', 'phenoxyethanol', 'Extrait de kigelia'],
  solaire: ['eau', 'octocrylene', 'glycerine', 'phenoxyethanol', 'extrait de Kigelia'],
  lait: ['eau', 'karite', 'glycerine', 'parfum', 'Extrait de kigelia', 'huile de baobab'],
  coco: ['coco'],
};

/**
 * By the product's photo. A label without a price is stored with a null `price_amount`: for
 * `karite`, '250 g' has null and '500 g' has 8000.
 */
const VARIANTS: Record<string, [label: string, price?: number][]> = {
  karite: [['250 g'], ['500 g', 8000]],
  rouges: [['Terre'], ['Prune'], ['Corail'], ['Acajou']],
  vernis: [['Mangue'], ['Indigo'], ['Piment']],
};

/**
 * `page` is written without the `page:` prefix, which `addRanges` puts in front. The order of
 * `products` and `photos` matters, as each index becomes the stored position.
 */
const RANGES = [
  {
    page: 'ndolobeaute',
    name: 'Éclat de Douala',
    brand: 'Ndolo Beauté',
    categories: ['SERUM', 'CREME_SOLAIRE'],
    skinTypes: ['TERNE', 'HYPERPIGMENTEE'],
    description:
      'Le matin en trois gestes : on unifie, on hydrate, on protège. Les trois soins se complètent et se vendent aussi séparément.',
    products: ['serum', 'solaire', 'lait'],
    photos: ['serum', 'solaire'],
  },
  {
    page: 'lacasekarite',
    name: 'Les essentiels de Korhogo',
    brand: null,
    categories: ['BEURRE_CORPS', 'SAVON'],
    skinTypes: ['SECHE'],
    description: 'Le beurre et le savon que nos grands-mères n’ont jamais quittés.',
    products: ['karite', 'savon-noir'],
    photos: [],
  },
];

/**
 * `ends` counts days from now: 20 is still to come, -3 ended three days ago, and a code without it
 * never expires. `on` ties a code to one product; without it the code covers all products of the
 * Page.
 */
const PROMOTIONS = [
  { page: 'lacasekarite', code: 'KARI10', type: 'PERCENTAGE', value: 10, ends: 20 },
  { page: 'lacasekarite', code: 'SAVON', type: 'FIXED_AMOUNT', value: 500, on: 'savon-noir' },
  { page: 'lacasekarite', code: 'FETES', type: 'PERCENTAGE', value: 15, ends: -3 },
  { page: 'ndolobeaute', code: 'NDOLO5', type: 'PERCENTAGE', value: 5 },
];

/**
 * A null text is a rating without words. Authors, of replies too, may be people or `page:` keys.
 */
type DemoReview = [
  by: string,
  rating: number,
  text: string | null,
  replies?: [by: string, text: string][],
];

/** Of products by their photo, of shops by `page:` and theirs. */
const REVIEWS: Record<string, DemoReview[]> = {
  karite: [
    ['ornella', 5, 'Une noisette suffit pour les deux jambes. Mes coudes revivent.'],
    [
      'christelle',
      4,
      'Très bon, mais il fond dans le sac : garde-le au frais.',
      [['ornella', 'Pareil pour moi. Depuis, je le transvase dans un petit pot en verre.']],
    ],
    ['page:tressesodile', 5, 'Nous l’utilisons au salon pour les pointes sèches.'],
  ],
  'savon-noir': [
    ['junior', 4, null],
    ['mireille', 3, 'Nettoie bien, mais tire un peu. À faire suivre d’une huile.'],
  ],
  serum: [
    ['ornella', 5, 'Six semaines, et la marque de mon bouton de mariage a presque disparu.'],
    ['aicha', 4, 'Texture légère, sous le fond de teint ça ne peluche pas.'],
  ],
  solaire: [['fatou', 5, 'Enfin une crème solaire qui ne me rend pas grise !']],
  'page:lacasekarite': [
    ['ornella', 5, 'Livré en deux jours, emballage soigné et un petit mot dedans.'],
    ['junior', 4, 'Aminata répond vite et connaît ses produits.'],
  ],
  'page:ndolobeaute': [['aicha', 5, 'Ils ont accepté l’échange sans discuter.']],
};

/**
 * The price in a line is for one piece, `hours` is how long ago the order was placed, and `off` is
 * the amount taken from the whole order.
 */
type DemoOrder = [
  by: string,
  page: string,
  lines: [quantity: number, product: string, price: number][],
  hours: number,
  details?: { off?: number; code?: string; phone?: string; note?: string; status?: string },
];

/**
 * `off` is written by hand and not worked out from the code, so it must be changed along with
 * prices and quantities. KARI10 takes 10%: 4500 + 2500 = 7000 gives 700, and 5 × 4500 = 22500
 * gives 2250.
 */
const ORDERS: DemoOrder[] = [
  [
    'ornella',
    'lacasekarite',
    [
      [1, 'karite', 4500],
      [1, 'savon-noir', 2500],
    ],
    5,
    {
      off: 700,
      code: 'KARI10',
      phone: '+242066001122',
      note: 'Livraison après 17 h, quartier Bacongo, face à la pharmacie.',
    },
  ],
  ['junior', 'lacasekarite', [[1, 'karite', 4500]], 49, { off: 450, code: 'KARI10' }],
  [
    'page:tressesodile',
    'lacasekarite',
    [[5, 'karite', 4500]],
    120,
    { off: 2250, code: 'KARI10', phone: '+225 07 00 11 22 33', note: 'Pour le salon.' },
  ],
  ['mireille', 'lacasekarite', [[1, 'savon-noir', 2500]], 200, { status: 'CANCELLED' }],
];

/**
 * A negative number gives a time in the past: -3 is three hours ago. Fractions work too, since the
 * hours are simply turned into milliseconds.
 */
const hoursFromNow = (hours: number) => new Date(Date.now() + hours * 3_600_000);

/** Of a person, a Page or a product. */
const nameOf = async (tx: Tx, id: string | undefined) =>
  (
    await tx.query<{ name: string }>(
      `select display_name as name from profiles where account_id = $1
       union all select name from pages where id = $1 union all select name from products where id = $1`,
      [id],
    )
  ).rows[0]?.name;

/** Where the shops are filled, and what they refer to. */
interface Demo {
  tx: Tx;
  /**
   * People by their key and Pages by `page:` and theirs.
   */
  ids: Ids;
  /**
   * By the product's photo, the same names that the constants above use as keys.
   */
  products: Ids;
  photoOf: (name: string) => string;
}

/**
 * Works in two passes, because a composition line needs the id of its ingredient: first all
 * ingredients with their flags, then the lists of the products.
 */
async function addCompositions({ tx, products }: Demo) {
  // From an ingredient's key in `INGREDIENTS` to the id of its new row. The match is exact, so a
  // free name with another spelling or capital letter is not found.
  const known = new Map<string, string>();
  for (const [key, { inci, also = [], role, flag }] of Object.entries(INGREDIENTS)) {
    const [job, [fr, en]] = role;
    const id = await insert(tx, 'ingredients', {
      inci_name: inci,
      common_names: also,
      function: job,
      description_i18n: { fr, en },
    });
    // Has to stand before the `continue` below; otherwise ingredients without a flag, such as
    // `eau`, would be missing here and end up as suggested names.
    known.set(key, id);
    if (!flag) continue;
    // A flag may come without a regulation, as for `parfum`; the reference is then stored as null.
    const [level, reason, reasonEn, regulation = null] = flag;
    await insert(tx, 'ingredient_flags', {
      ingredient_id: id,
      risk_level: level,
      reason_i18n: { fr: reason, en: reasonEn },
      regulation_ref: regulation,
    });
  }
  for (const [product, list] of Object.entries(COMPOSITIONS)) {
    for (const [position, name] of list.entries()) {
      // Exactly one of `ingredient_id` and `suggested_name` is filled. For the product `karite`,
      // position 0 is linked to the ingredient, while position 1, 'Huile de baobab', has no id and
      // keeps its name as written. The times run backwards with the position: the first line is 3
      // hours old, the second 23, the third 43.
      await insert(tx, 'product_ingredients', {
        product_id: products.get(product),
        ingredient_id: known.get(name) ?? null,
        suggested_name: known.has(name) ? null : name,
        position,
        created_at: hoursFromNow(-20 * position - 3),
      });
    }
  }
}

async function addVariants({ tx, products }: Demo) {
  for (const [product, variants] of Object.entries(VARIANTS)) {
    for (const [i, [label, price = null]] of variants.entries()) {
      // No position is passed for a variant, so the order of the list survives only in
      // `created_at`: 'Terre' is 500 hours old, 'Prune' 499, 'Corail' 498.
      await insert(tx, 'product_variants', {
        product_id: products.get(product),
        label,
        price_amount: price,
        created_at: hoursFromNow(i - 500),
      });
    }
  }
}

/**
 * The range goes in first, since its items and photos both carry its id.
 */
async function addRanges({ tx, ids, products, photoOf }: Demo) {
  for (const range of RANGES) {
    const id = await insert(tx, 'product_ranges', {
      page_id: ids.get(`page:${range.page}`),
      name: range.name,
      brand: range.brand,
      categories: range.categories,
      skin_types: range.skinTypes,
      description: range.description,
    });
    for (const [position, product] of range.products.entries()) {
      const item = { range_id: id, product_id: products.get(product), position };
      await insert(tx, 'product_range_items', item);
    }
    // An empty list of photos simply adds no rows, as for the second range.
    for (const [position, photo] of range.photos.entries()) {
      await insert(tx, 'product_range_media', { range_id: id, url: photoOf(photo), position });
    }
  }
}

async function addPromotions({ tx, ids, products }: Demo) {
  // A new code may not end in the past, and one of these has had its time.
  await tx.query('alter table promotions disable trigger check_promotion');
  for (const [i, promotion] of PROMOTIONS.entries()) {
    // The test on `ends` is for truth, so 0 would mean no end, just like leaving it out. Otherwise
    // days become hours: 20 gives 480 hours from now, -3 gives 72 hours ago. Scope and
    // `product_id` go together: a product is named only with the scope PRODUCT.
    await insert(tx, 'promotions', {
      page_id: ids.get(`page:${promotion.page}`),
      code: promotion.code,
      discount_type: promotion.type,
      discount_value: promotion.value,
      scope: promotion.on ? 'PRODUCT' : 'ALL_PRODUCTS',
      product_id: promotion.on ? products.get(promotion.on) : null,
      expires_at: promotion.ends ? hoursFromNow(promotion.ends * 24) : null,
      created_at: hoursFromNow(i - 700),
    });
  }
  // Must follow the loop, or the check would stay off for codes created after the seed.
  await tx.query('alter table promotions enable trigger check_promotion');
}

async function addReviews({ tx, ids, products }: Demo) {
  // Picks the column by the kind of author, so that one is filled and the other is left out of the
  // row. Reviews and replies share it because both tables use the same two column names.
  const author = (who: string) => ({
    [who.startsWith('page:') ? 'author_page_id' : 'account_id']: ids.get(who),
  });
  for (const [about, reviews] of Object.entries(REVIEWS)) {
    // The whole key, prefix included, is looked up for a Page, because `ids` holds Pages under it.
    // A review is thus about a Page or a product, not both.
    const target = about.startsWith('page:')
      ? { page_id: ids.get(about) }
      : { product_id: products.get(about) };
    for (const [i, [by, rating, body, replies = []]] of reviews.entries()) {
      // The first review in a list is the newest: 60 hours old, the next 120, the third 180.
      const id = await insert(tx, 'reviews', {
        ...target,
        ...author(by),
        rating,
        body,
        created_at: hoursFromNow(-60 * (i + 1)),
      });
      // Replies wait for the id of their review. They are given no time of their own.
      for (const [who, text] of replies) {
        await insert(tx, 'review_replies', { review_id: id, ...author(who), body: text });
      }
    }
  }
}

async function addOrders({ tx, ids, products }: Demo) {
  // The `= {}` is needed because the details may be left out altogether; without it, taking them
  // apart would throw. Each detail then falls back by itself: no `off` counts as 0, the others
  // become null or, for the status, PENDING.
  for (const [by, page, lines, hours, { off = 0, code, phone, note, status } = {}] of ORDERS) {
    const isPage = by.startsWith('page:');
    // The sum starts at minus the discount, so the total is what remains to pay: -700 + 4500 +
    // 2500 = 6300. The buyer stands in one of two columns, depending on whether it is a Page or a
    // person, and the contact name is looked up from the same id.
    const id = await insert(tx, 'orders', {
      page_id: ids.get(`page:${page}`),
      [isPage ? 'buyer_page_id' : 'buyer_account_id']: ids.get(by),
      status: status ?? 'PENDING',
      contact_name: await nameOf(tx, ids.get(by)),
      contact_phone: phone ?? null,
      delivery_note: note ?? null,
      total_amount: lines.reduce((sum, [quantity, , price]) => sum + quantity * price, -off),
      discount_amount: off,
      promo_code: code ?? null,
      created_at: hoursFromNow(-hours),
    });
    for (const [position, [quantity, product, price]] of lines.entries()) {
      const product_id = products.get(product);
      // The name and the unit price are written into the line itself, beside the reference to the
      // product. The price comes from `ORDERS`, not from the product's row.
      await insert(tx, 'order_items', {
        order_id: id,
        product_id,
        product_name: await nameOf(tx, product_id),
        quantity,
        unit_amount: price,
        currency: 'XAF',
        position,
      });
    }
  }
}

/** What people have put aside, and asked about. */
async function addInterest({ tx, ids, products }: Demo) {
  for (const product of ['serum', 'savon-noir', 'coco']) {
    await insert(tx, 'bookmarks', {
      account_id: ids.get('ornella'),
      target_id: products.get(product),
    });
  }
  // A bookmark of a Page, held in `page_id` instead of `account_id`. `aloe` is looked up among the
  // products here, so it isn't the ingredient of the same name.
  await insert(tx, 'bookmarks', {
    page_id: ids.get('page:lacasekarite'),
    target_id: products.get('aloe'),
  });
  // `as const` keeps each pair a tuple. Without it, both parts would have the type string or
  // number, and the lookup by product would not compile.
  for (const [product, quantity] of [
    ['karite', 2],
    ['serum', 1],
  ] as const) {
    const product_id = products.get(product);
    await insert(tx, 'cart_items', { account_id: ids.get('ornella'), product_id, quantity });
  }
  await insert(tx, 'seller_contacts', {
    product_id: products.get('karite'),
    buyer_account_id: ids.get('junior'),
    source: 'PRODUCT_DETAIL_NOTIFY',
  });
}

/** Compositions, options, ranges, promo codes, reviews and first orders of the shops. */
export async function fillShops(demo: Demo) {
  // No step hands a result to the next one; whatever ids a step creates, it uses itself.
  await addCompositions(demo);
  await addVariants(demo);
  await addRanges(demo);
  await addPromotions(demo);
  await addReviews(demo);
  await addOrders(demo);
  await addInterest(demo);
}
