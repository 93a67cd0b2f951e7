/** For benches: 100,000 people who can sign in, and SQL functions that make up words for what they write. */
export const CROWD = `
  create function pick(words text, n bigint) returns text language sql immutable as $$
    select word[1 + abs(hashint8(n)) % cardinality(word)] from string_to_array(words, ' ') word $$;
  create function syllables(n bigint, many integer) returns text language sql immutable as $$
    select string_agg(pick('ba ko ma ndi ta sso le mbe fo ya ra ki na do wa', n * 31 + i), '')
    from generate_series(1, many) i $$;
  insert into auth.users (id, email)
    select md5('a' || n)::uuid, n || '@example.com' from generate_series(1, 100000) n;
`;
