/*
 * Fills the demo's accounts, friendships, blocks, Pages and products, in the transaction the
 * caller hands in. The add functions walk the lists of people.ts and pages.ts and write row by row
 * through insert. They share ids: addPeople puts account ids in, addPages adds Page ids under
 * 'page:', and the others look both up there. So addPeople has to run first, and addPages before
 * addBlocks and addProducts, or a lookup gives undefined. Dates count back from now by place in
 * the list, so reordering a list shifts them.
 */
import { randomBytes } from 'node:crypto';
import { hashPassword } from '../../local/auth/passwords.ts';
import { toBase32 } from '../../local/auth/totp.ts';
import type { Tx } from '../../local/db.ts';
import { PAGES, PRODUCTS } from './pages.ts';
import { BLOCKS, FRIEND_REQUESTS, FRIENDS, PEOPLE } from './people.ts';
import type { Pictures } from './pictures.ts';

/** The ids of people by their key, and of Pages by `page:` and theirs. */
export type Ids = Map<string, string>;

/**
 * Builds the statement from the row's own keys: { a: 1, b: 2 } gives columns a,b and values $1,
 * $2. Values travel as parameters, but the table and the keys go into the SQL as they are, so both
 * must come from code. The row needs at least one key.
 */
export async function insert(tx: Tx, table: string, row: Record<string, unknown>): Promise<string> {
  const columns = Object.keys(row);
  // Reading the id through to_jsonb lets the same statement serve tables without an id column,
  // where it gives null instead of an error. Returning names the table without its schema, so
  // 'auth.users' is read back as users.
  const { rows } = await tx.query<{ id: string }>(
    `insert into ${table} (${columns}) values (${columns.map((_, i) => `$${i + 1}`)})
     returning to_jsonb(${table.split('.').pop()}) ->> 'id' as id`,
    Object.values(row),
  );
  // A table without an id ends here as an empty string, so use the result only where the table has
  // one.
  return rows[0]?.id ?? '';
}

/**
 * A day is 86,400,000 milliseconds. Fractions work, and a negative number gives a moment to come.
 */
const daysAgo = (days: number) => new Date(Date.now() - days * 86_400_000);

/**
 * Needs pictures to know each portrait and cover, since an unknown name has no url to read. Each
 * person's rows build on the id that the auth.users insert returns.
 */
export async function addPeople(
  tx: Tx,
  ids: Ids,
  pictures: Pictures,
  password: string,
): Promise<void> {
  // Side by side, since hashing is slow on purpose.
  const hashes = await Promise.all(PEOPLE.map(() => hashPassword(password)));
  // The place in the list picks the hash and the joining date: the first person joined 120 days
  // ago, the second 114, the thirteenth 48.
  for (const [i, person] of PEOPLE.entries()) {
    const email = `${person.key}@demo.example`;
    const joined = daysAgo(120 - i * 6);
    // The phone column gets the number without its plus sign, and only when confirmed. The
    // declared number stays whole in the user's metadata.
    const id = await insert(tx, 'auth.users', {
      email,
      encrypted_password: hashes[i],
      email_confirmed_at: joined,
      phone: person.phoneConfirmed ? person.phone.slice(1) : null,
      phone_confirmed_at: person.phoneConfirmed ? joined : null,
      created_at: joined,
      raw_app_meta_data: { provider: 'email', providers: ['email'] },
      raw_user_meta_data: { terms_accepted: true, declared_phone: person.phone },
    });
    ids.set(person.key, id);
    await insert(tx, 'auth.identities', {
      user_id: id,
      provider: 'email',
      provider_id: id,
      identity_data: { sub: id, email, email_verified: true },
    });
    // An update and not an insert: the account's row has to exist once the user is in, as nothing
    // here creates it.
    await tx.query(
      `update accounts set status = 'ACTIVE', subscription_tier = $2, gender = $3, age_confirmed_at = $4,
         created_at = $4, email_last_verified_at = now() where id = $1`,
      [id, person.premium ? 'PREMIUM' : 'FREE', person.gender, joined],
    );
    const { handle, name, bio, city, country } = person;
    await insert(tx, 'profiles', {
      account_id: id,
      handle,
      display_name: name,
      bio,
      city,
      country,
      is_verified: Boolean(person.staff),
      created_at: joined,
    });
    const photo = (picture: string) => pictures('profile-media', picture).url;
    // Someone with an earlier portrait starts with that one, and the update below swaps in the
    // present one, so the database sees a real change of avatar.
    await insert(tx, 'profile_photos', {
      account_id: id,
      avatar_url: photo(person.portraitBefore ?? person.key),
      cover_url: person.cover ? photo(person.cover) : null,
    });
    if (person.portraitBefore) {
      await tx.query(`update profile_photos set avatar_url = $2 where account_id = $1`, [
        id,
        photo(person.key),
      ]);
    }
    // The fields of beauty are spread straight into the row, so their names must be column names.
    if (person.beauty) await insert(tx, 'beauty_profiles', { account_id: id, ...person.beauty });
    if (person.staff) {
      await insert(tx, 'admin_role_assignments', { account_id: id, role_code: 'SUPER_ADMIN' });
      await addAuthenticator(tx, id);
    }
  }
}

/** The second factor of staff: on one machine its present code stands among the messages sent. */
async function addAuthenticator(tx: Tx, id: string): Promise<void> {
  // One statement writes both rows, so the factor cannot exist without its entry in staff_factors.
  // Twenty random bytes make 32 Base32 characters, new at each seeding.
  await tx.query(
    `with factor as (
       insert into auth.mfa_factors (user_id, friendly_name, factor_type, status, secret, created_at, updated_at)
       values ($1, 'Dedevav admin', 'totp', 'verified', $2, now(), now()) returning id)
     insert into private.staff_factors (factor_id) select id from factor`,
    [id, toBase32(randomBytes(20))],
  );
}

export async function addFriends(tx: Tx, ids: Ids): Promise<void> {
  const add = (from: string, to: string, status: string, days: number) => {
    // The two ids are sorted, so a pair is stored the same way whoever asked; requested_by keeps
    // the direction.
    const [a, b] = [ids.get(from)!, ids.get(to)!].sort();
    return insert(tx, 'friendships', {
      account_a_id: a,
      account_b_id: b,
      requested_by: ids.get(from),
      status,
      created_at: daysAgo(days),
    });
  };
  // Friendships start three days apart: the first 60 days ago, the fourteenth 21.
  for (const [i, [from, to]] of FRIENDS.entries()) await add(from, to, 'ACCEPTED', 60 - i * 3);
  for (const [from, to] of FRIEND_REQUESTS) await add(from, to, 'PENDING', 1);
}

export async function addBlocks(tx: Tx, ids: Ids): Promise<void> {
  for (const [who, whom] of BLOCKS) {
    // The 'page:' prefix chooses the column, and is also part of the key in ids, so the lookup
    // needs no trimming.
    await insert(tx, 'blocks', {
      blocker_account_id: ids.get(who),
      [whom.startsWith('page:') ? 'blocked_page_id' : 'blocked_account_id']: ids.get(whom),
    });
  }
}

export async function addPages(tx: Tx, ids: Ids, pictures: Pictures): Promise<void> {
  for (const [i, page] of PAGES.entries()) {
    const id = await insert(tx, 'pages', {
      owner_account_id: ids.get(page.owner),
      name: page.name,
      handle: page.key,
      category: page.category,
      description: page.description,
      avatar_url: pictures('profile-media', page.avatar).url,
      cover_url: pictures('profile-media', page.cover).url,
      phone: page.phone,
      address: { street: page.street, city: page.city, country: page.country },
      beauty_tags: page.tags,
      verification_status: page.verified ? 'VERIFIED' : 'UNVERIFIED',
      subscription_tier: page.tier,
      created_at: daysAgo(80 - i * 5),
    });
    ids.set(`page:${page.key}`, id);
    // The owner becomes a member as well. The team is spread last, so listing the owner there
    // would replace the OWNER role.
    for (const [member, role] of Object.entries({ [page.owner]: 'OWNER', ...page.team })) {
      await insert(tx, 'page_members', {
        page_id: id,
        account_id: ids.get(member),
        role,
        invited_at: daysAgo(80 - i * 5),
        accepted_at: daysAgo(79 - i * 5),
      });
    }
    await insert(tx, 'page_settings', { page_id: id, boutique_primary_color: page.colour ?? null });
    if (page.followCode) {
      await insert(tx, 'page_follow_codes', { page_id: id, code: page.followCode });
    }
  }
  // Everybody follows some, nobody their own.
  for (const [i, person] of PEOPLE.entries()) {
    for (const [k, page] of PAGES.entries()) {
      // Keeps remainders 0 to 3 of 7, a fixed mix that is the same at each seeding. For the first
      // person the eight Pages give 0, 3, 6, 2, 5, 1, 4, 0, so the third, fifth and seventh are
      // skipped.
      if (page.owner === person.key || (i * 5 + k * 3) % 7 > 3) continue;
      // At most 30 days ago, which is later than the newest Page (45 days) and the newest person
      // (48).
      await insert(tx, 'follows', {
        follower_account_id: ids.get(person.key),
        target_page_id: ids.get(`page:${page.key}`),
        created_at: daysAgo(30 - i - k),
      });
    }
  }
}

/** The ids of the products by the name of their photo. */
export async function addProducts(tx: Tx, ids: Ids, pictures: Pictures): Promise<Ids> {
  const products: Ids = new Map();
  for (const [i, product] of PRODUCTS.entries()) {
    // A stock of 0 means sold out, while a missing stock means in stock with no count. Both leave
    // stock_quantity null; in_stock tells them apart.
    const id = await insert(tx, 'products', {
      page_id: ids.get(`page:${product.page}`),
      name: product.name,
      description: product.description,
      how_to_use: product.howToUse,
      categories: product.categories,
      skin_types: product.skinTypes,
      quantity: product.quantity,
      price_amount: product.price,
      compare_at_price_amount: product.before ?? null,
      in_stock: product.stock !== 0,
      stock_quantity: product.stock || null,
      created_at: daysAgo(50 - i * 4),
    });
    products.set(product.photo, id);
    await insert(tx, 'product_media', {
      product_id: id,
      url: pictures('product-media', product.photo).url,
    });
  }
  return products;
}
