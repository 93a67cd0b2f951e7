-- The beauty assistant: conversations, in general or about the result of a scan, and how many questions
-- may be asked. Bought questions stand in 0033.

create table assistant_tier_quality (
  scope text check (scope in ('PROFILE', 'PAGE')),
  tier text,
  -- How good the answers to the questions of this plan are; GO for plans without a row.
  quality text not null check (quality in ('GO', 'GO_PLUS', 'GO_DEEP')),
  primary key (scope, tier)
);
alter table assistant_tier_quality enable row level security;
create policy "staff" on assistant_tier_quality for select to authenticated
  using ((select private.is_staff('PERM-PRICING')));

create table assistant_conversations (
  id uuid primary key default gen_random_uuid(),
  account_id uuid references accounts on delete cascade,
  page_id uuid references pages on delete cascade,
  title text not null,
  context_kind text not null check (context_kind in ('NONE', 'SKIN_ANALYSIS', 'PRODUCT_AUTHENTICITY', 'SHARE')),
  -- What it is about. One's own results may be deleted before the conversation.
  skin_analysis_id uuid references skin_analyses on delete set null,
  authenticity_scan_id uuid references product_authenticity_scans on delete set null,
  share_id uuid references scanner_share_codes on delete cascade,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  check (num_nonnulls(account_id, page_id) = 1),
  check (skin_analysis_id is null or context_kind = 'SKIN_ANALYSIS'),
  check (authenticity_scan_id is null or context_kind = 'PRODUCT_AUTHENTICITY'),
  check ((share_id is not null) = (context_kind = 'SHARE'))
);
create index assistant_conversations_of_account on assistant_conversations (account_id, updated_at desc);
create index assistant_conversations_of_page on assistant_conversations (page_id, updated_at desc);
create index assistant_conversations_on_skin on assistant_conversations (skin_analysis_id);
create index assistant_conversations_on_product on assistant_conversations (authenticity_scan_id);
create index assistant_conversations_on_share on assistant_conversations (share_id);
alter table assistant_conversations enable row level security;
-- What was said of somebody else's result is closed with the result.
create policy "owner" on assistant_conversations for select to authenticated
  using ((account_id = (select auth.uid()) or private.is_member(page_id))
    and (share_id is null or private.may_see_scan_share(share_id, page_id)));

create table assistant_messages (
  id uuid primary key default gen_random_uuid(),
  conversation_id uuid not null references assistant_conversations on delete cascade,
  role text not null check (role in ('USER', 'ASSISTANT')),
  status text not null check (status in ('PENDING', 'DONE', 'FAILED')),
  content text not null check (char_length(content) <= case role when 'USER' then 1000 else 4000 end),
  off_topic boolean not null default false,
  product_ids uuid[] not null default '{}' check (cardinality(product_ids) <= 3),
  -- Of a question: how good its answer is to be, and the bought lot that paid for it, or the day on which
  -- it counts as one that comes with the plan.
  quality text check (quality in ('GO', 'GO_PLUS', 'GO_DEEP')),
  lot_id uuid references assistant_question_lots on delete set null,
  included_on date,
  -- Of an answer: its question.
  answers uuid unique references assistant_messages on delete cascade,
  created_at timestamptz not null default clock_timestamp()
);
create index assistant_messages_of on assistant_messages (conversation_id, created_at);
create index assistant_messages_pending on assistant_messages (created_at) where status = 'PENDING';
alter table assistant_messages enable row level security;
create policy "readers of the conversation" on assistant_messages for select to authenticated
  using (exists (select from assistant_conversations where id = conversation_id));


-- How many questions ----------------------------------------------------------------------------------

-- Apart from the messages: deleting a conversation gives no answered questions back.
create table private.assistant_days (
  owner_id uuid,
  day date,
  used integer not null,
  primary key (owner_id, day)
);

create function private.assistant_today() returns date
language sql stable set search_path = '' as $$
  select (now() at time zone 'Africa/Brazzaville')::date
$$;

create function jobs.forget_assistant_days(at timestamptz) returns void
language sql set search_path = '' as $$
  delete from private.assistant_days where day < at - interval '3 days'
$$;

create function private.questions_per_day(account uuid, page uuid) returns integer
language sql stable security definer set search_path = '' as $$
  select coalesce(private.tier_limit(
    'ASSISTANT_QUESTIONS_PER_DAY_' || case when page is null then 'PROFILE' else 'PAGE' end,
    private.tier_of(account, page)), 0)
$$;

create function get_assistant_quota(p_page_id uuid default null) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  per_day constant integer := private.questions_per_day(auth.uid(), p_page_id);
  included integer;
  bought integer;
  expiry timestamptz;
begin
  if p_page_id is not null and not private.is_member(p_page_id) then
    perform private.forbid('not of this Page''s team');
  end if;
  select greatest(per_day - coalesce(max(used), 0), 0) into included
  from private.assistant_days where owner_id = coalesce(p_page_id, auth.uid()) and day = private.assistant_today();
  select coalesce(sum(remaining), 0), min(expires_at) into bought, expiry
  from public.assistant_question_lots
  where (page_id = p_page_id or (p_page_id is null and account_id = auth.uid()))
    and remaining > 0 and expires_at > now();
  return jsonb_build_object(
    'remaining', included + bought, 'includedLimit', per_day, 'includedRemaining', included,
    'purchasedRemaining', bought, 'nextExpiry', expiry);
end $$;

-- Has a question paid for, by the plan first, and says so in it.
create function private.pay_question(question public.assistant_messages, account uuid, page uuid)
returns public.assistant_messages
language plpgsql set search_path = '' as $$
declare
  per_day constant integer := private.questions_per_day(account, page);
  lot public.assistant_question_lots;
begin
  if per_day > 0 then
    insert into private.assistant_days as d values (coalesce(page, account), private.assistant_today(), 1)
    on conflict (owner_id, day) do update set used = d.used + 1 where d.used < per_day
    returning day into question.included_on;
  end if;
  if question.included_on is not null then
    question.quality := coalesce((
      select quality from public.assistant_tier_quality
      where scope = case when page is null then 'PROFILE' else 'PAGE' end and tier = private.tier_of(account, page)
    ), 'GO');
    return question;
  end if;
  lot := private.spend_question(account, page);
  if lot.id is null then
    perform private.refuse('ERR-ASSIST-005', 'plus de question disponible');
  end if;
  question.lot_id := lot.id;
  question.quality := lot.quality;
  return question;
end $$;


-- Asking ----------------------------------------------------------------------------------------------

-- The result that a conversation is about, if its owner may still ask about it.
create function private.assistant_scan(about public.assistant_conversations) returns jsonb
language sql stable security definer set search_path = '' as $$
  with result as (
    select about.skin_analysis_id as skin_id, about.authenticity_scan_id as product_id,
      coalesce(about.page_id, about.account_id) as owner_id
    where about.share_id is null
    union all
    select skin_analysis_id, authenticity_scan_id, null from public.scanner_share_codes
    where id = about.share_id and allow_ai_chat and private.may_see_scan_share(id, about.page_id)
  )
  select jsonb_build_object('kind', 'SKIN_ANALYSIS', 'decision', s.decision, 'shared', about.share_id is not null,
    'zone', s.zone, 'report', s.report)
  from result join public.skin_analyses s on s.id = skin_id
  where owner_id is null or owner_id = coalesce(s.page_id, s.account_id)
  union all
  select jsonb_build_object('kind', 'PRODUCT_AUTHENTICITY', 'decision', s.decision, 'shared', about.share_id is not null,
    'report', s.verification_report, 'detectedLabel', s.detected_label)
  from result join public.product_authenticity_scans s on s.id = product_id
  where owner_id is null or owner_id = coalesce(s.page_id, s.account_id)
$$;

-- Takes the price of a question and writes it down; the function that called has it answered.
create function ask_assistant(
  p_message text, p_context_kind text, p_context_id uuid default null, p_conversation_id uuid default null,
  p_page_id uuid default null, p_question_id uuid default null
) returns assistant_messages
language plpgsql security definer set search_path = '' as $$
declare
  account constant uuid := case when p_page_id is null then auth.uid() end;
  conversation public.assistant_conversations;
  question public.assistant_messages;
begin
  perform private.require_good_standing();
  if p_page_id is not null and not private.may_act_as(p_page_id) then
    perform private.refuse('ERR-ASSIST-001', 'tu n''agis pas pour cette Page');
  elsif not exists (select from public.ai_agents where code = 'AGENT-016' and enabled) then
    perform private.refuse('ERR-ASSIST-004', 'l''assistant est fermé');
  end if;
  question.content := private.clean(p_message);
  if question.content is null or char_length(question.content) > 1000 then
    perform private.refuse('ERR-ASSIST-002', 'question vide ou trop longue');
  end if;
  -- Those that fail cost nothing, but are sent to the AI all the same.
  perform private.limit_rate('assistant', 60, interval '1 hour', 'ERR-ASSIST-010');

  if p_conversation_id is null then
    -- Asked again after it failed, in the conversation that it had begun.
    select conversation_id into p_conversation_id from public.assistant_messages
    where id = p_question_id and status = 'FAILED';
  end if;
  if p_conversation_id is null then
    conversation.account_id := account;
    conversation.page_id := p_page_id;
    conversation.title := left(regexp_replace(question.content, '\s+', ' ', 'g'), 80);
    conversation.context_kind := p_context_kind;
    conversation.skin_analysis_id := case p_context_kind when 'SKIN_ANALYSIS' then p_context_id end;
    conversation.authenticity_scan_id := case p_context_kind when 'PRODUCT_AUTHENTICITY' then p_context_id end;
    conversation.share_id := case p_context_kind when 'SHARE' then p_context_id end;
    perform private.hold_scan(p_context_id);
    perform from public.scanner_share_codes where id = p_context_id for key share;
  else
    select * into conversation from public.assistant_conversations
    where id = p_conversation_id and coalesce(page_id, account_id) = coalesce(p_page_id, account) for update;
    if not found then
      perform private.refuse('ERR-ASSIST-003', 'discussion introuvable');
    elsif (
      -- The app shows a hundred. Questions that wait will have an answer each.
      select count(*) + count(*) filter (where status = 'PENDING') > 98
      from public.assistant_messages where conversation_id = conversation.id and status <> 'FAILED')
    then
      perform private.refuse('ERR-ASSIST-006', 'cette discussion est complète');
    end if;
  end if;
  if conversation.context_kind <> 'NONE' and private.assistant_scan(conversation) is null then
    perform private.refuse(
      case conversation.context_kind when 'SHARE' then 'ERR-ASSIST-008' else 'ERR-ASSIST-007' end,
      'ce résultat n''est plus disponible');
  end if;

  question := private.pay_question(question, account, p_page_id);
  if conversation.id is null then
    insert into public.assistant_conversations
      (account_id, page_id, title, context_kind, skin_analysis_id, authenticity_scan_id, share_id)
    values (conversation.account_id, conversation.page_id, conversation.title, conversation.context_kind,
      conversation.skin_analysis_id, conversation.authenticity_scan_id, conversation.share_id)
    returning * into conversation;
  else
    update public.assistant_conversations set updated_at = now() where id = conversation.id;
  end if;
  delete from public.assistant_messages m using public.assistant_conversations c
  where m.id = p_question_id and m.status = 'FAILED'
    and c.id = m.conversation_id and coalesce(c.page_id, c.account_id) = coalesce(p_page_id, account);
  insert into public.assistant_messages (id, conversation_id, role, status, content, quality, lot_id, included_on)
  values (coalesce(p_question_id, gen_random_uuid()), conversation.id, 'USER', 'PENDING', question.content,
    question.quality, question.lot_id, question.included_on)
  returning * into question;
  return question;
end $$;

-- Only what the analysis found healthy: of a product that couldn't be analysed nobody knows.
create view private.healthy_products as
select id, page_id, name, name_normalized, brand, categories, rating_count, created_at from products
where deleted_at is null and in_stock and safety_status = 'SAFE';
grant select on private.healthy_products to service_role;
create index products_healthy on products (rating_count desc, created_at desc)
  where deleted_at is null and in_stock and safety_status = 'SAFE';

-- What an answer may recommend of all shops: the best of those nearby and of those that the question names, by a word
-- or two. To compare it with the names of a hundred thousand would take seconds.
create function private.products_to_recommend(home public.profiles, question text) returns uuid[]
language plpgsql stable set search_path = '' set plan_cache_mode = force_custom_plan as $$
declare
  chosen uuid[] := array(
    (select p.id from private.healthy_products p join public.pages shop on shop.id = p.page_id
      where shop.address ->> 'city' = home.city
      order by p.rating_count desc, p.created_at desc limit 200)
    union all
    (select p.id from private.healthy_products p join public.pages shop on shop.id = p.page_id
      where shop.address ->> 'country' = home.country
      order by p.rating_count desc, p.created_at desc limit 200)
    union all
    (select p.id from private.healthy_products p order by p.rating_count desc, p.created_at desc limit 200));
  named text;
begin
  for named in
    select phrase
    from (
      select word, lead(word) over (order by place) as next
      from regexp_split_to_table(question, '[^[:alnum:]]+') with ordinality as given (word, place)) words,
      unnest(array[word, word || ' ' || next]) phrase
    where length(word) > 2
    group by phrase order by length(phrase) desc limit 20
  loop
    chosen := chosen || array(
      select p.id from private.healthy_products p where p.name_normalized like private.containing(named)
      order by p.rating_count desc, p.created_at desc limit 200);
  end loop;
  return chosen;
end $$;

-- What may be recommended: a Page's own products, else those of shops. What the question names comes first, then what
-- is near.
create function private.assistant_catalog(account uuid, page uuid, question text) returns jsonb
language plpgsql stable set search_path = '' as $$
declare
  asked constant text := private.search_form(question);
  hidden constant uuid[] := private.kept_from(account);
  home public.profiles;
  chosen uuid[];
begin
  select * into home from public.profiles where account_id = account;
  chosen := case when page is null then private.products_to_recommend(home, asked)
    else array(select id from private.healthy_products where page_id = page) end;
  return (
    select coalesce(jsonb_agg(jsonb_build_object('id', id, 'name', name, 'brand', brand, 'category', category)), '[]')
    from (
      select * from (
        select p.id, p.name, p.brand, p.categories[1] as category, p.page_id
        from private.healthy_products p join public.pages shop on shop.id = p.page_id
        where p.id = any (chosen) and shop.id <> all (hidden)
        order by
          extensions.word_similarity(p.name_normalized, asked) > 0.5 desc,
          (shop.address ->> 'city' = home.city) is true desc,
          (shop.address ->> 'country' = home.country) is true desc,
          p.rating_count desc, p.created_at desc
        offset 0) sorted
      where private.is_run(page_id)
      limit 60) offered);
end $$;

-- All that the AI is given with a question.
create function get_assistant_prompt(p_question_id uuid) returns jsonb
language sql stable set search_path = '' as $$
  select jsonb_build_object(
    'context', private.assistant_scan(c),
    'catalog', private.assistant_catalog(c.account_id, c.page_id, question.content),
    'brands', (
      select coalesce(jsonb_agg(brand_label), '[]')
      from (select brand_label from public.brand_sites order by use_count desc, brand_label limit 250) known),
    'history', (
      select coalesce(jsonb_agg(jsonb_build_object('role', role, 'content', content) order by created_at), '[]')
      from (
        select role, content, created_at from public.assistant_messages
        where conversation_id = c.id and status = 'DONE' and not off_topic and created_at < question.created_at
        order by created_at desc limit 20) latest),
    'question', question.content)
  from public.assistant_messages question join public.assistant_conversations c on c.id = question.conversation_id
  where question.id = p_question_id
$$;
revoke execute on function get_assistant_prompt from authenticated;

create function save_assistant_answer(p_question_id uuid, p_answer text, p_off_topic boolean, p_product_ids uuid[])
returns assistant_messages
language plpgsql set search_path = '' as $$
declare
  conversation uuid;
  answer public.assistant_messages;
begin
  update public.assistant_messages set status = 'DONE' where id = p_question_id and status = 'PENDING'
  returning conversation_id into conversation;
  if conversation is null then
    perform private.refuse('ERR-ASSIST-003', 'cette question n''attend plus de réponse');
  end if;
  update public.assistant_conversations set updated_at = now() where id = conversation;
  insert into public.assistant_messages (conversation_id, role, status, content, off_topic, product_ids, answers)
  values (conversation, 'ASSISTANT', 'DONE', p_answer, p_off_topic, p_product_ids, p_question_id)
  returning * into answer;
  return answer;
end $$;
revoke execute on function save_assistant_answer from authenticated;

-- A question without an answer is not counted.
create function fail_assistant_question(p_question_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  question public.assistant_messages;
begin
  update public.assistant_messages set status = 'FAILED' where id = p_question_id and status = 'PENDING'
  returning * into question;
  if question.lot_id is not null then
    perform private.return_question(question.lot_id);
  else
    update private.assistant_days d set used = used - 1
    from public.assistant_conversations c
    where c.id = question.conversation_id and d.owner_id = coalesce(c.page_id, c.account_id)
      and d.day = question.included_on;
  end if;
end $$;
revoke execute on function fail_assistant_question from authenticated;

-- Nor is one whose conversation goes before the answer comes: with its share, too. The AI is paid for it all the same, so
-- this has an end.
create function private.return_open_questions() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform public.fail_assistant_question(id) from public.assistant_messages
  where conversation_id = old.id and status = 'PENDING'
    and private.count_use('unanswered', '1 day', coalesce(old.page_id, old.account_id)) <= 3;
  return old;
end $$;
create trigger return_open_questions before delete on assistant_conversations
  for each row execute function private.return_open_questions();

-- Longer than any function runs.
create function jobs.fail_dead_questions(at timestamptz) returns void
language sql set search_path = '' as $$
  select private.do_each('public.fail_assistant_question($1)', array(
    select id from public.assistant_messages where status = 'PENDING' and created_at < at - interval '10 minutes'
    order by created_at limit 10000), at)
$$;

create function delete_assistant_conversation(p_conversation_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.assistant_conversations where id = p_conversation_id and private.is_caller(account_id, page_id);
  -- Deleted twice is deleted: the first answer may have got lost.
  if not found and exists (select from public.assistant_conversations where id = p_conversation_id) then
    perform private.refuse('ERR-ASSIST-003', 'discussion introuvable');
  end if;
end $$;


-- Staff -----------------------------------------------------------------------------------------------

create function admin_set_assistant_tier_quality(
  p_scope text, p_tier text, p_quality text, p_seen jsonb default null
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  stored public.assistant_tier_quality;
begin
  perform private.require_staff('PERM-PRICING');
  if private.tier_limit('ASSISTANT_QUESTIONS_PER_DAY_' || p_scope, p_tier) is null then
    perform private.refuse('ERR-ASSIST-030', 'formule inconnue');
  elsif (p_quality in ('GO', 'GO_PLUS', 'GO_DEEP')) is not true then
    perform private.refuse('ERR-ASSIST-031', 'niveau inconnu');
  end if;
  select * into stored from public.assistant_tier_quality where scope = p_scope and tier = p_tier for update;
  perform private.record_change('assistant_quality.set', 'tier', p_scope || ':' || p_tier,
    to_jsonb(stored), jsonb_build_object('quality', p_quality), p_seen);
  insert into public.assistant_tier_quality (scope, tier, quality) values (p_scope, p_tier, p_quality)
  on conflict (scope, tier) do update set quality = excluded.quality;
end $$;

create function admin_upsert_assistant_question_pack(
  p_code text, p_questions integer, p_quality text, p_price_amount integer, p_active boolean,
  p_seen jsonb default null
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  stored public.assistant_question_packs;
begin
  perform private.require_staff('PERM-PRICING');
  if (p_quality in ('GO', 'GO_PLUS', 'GO_DEEP')) is not true then
    perform private.refuse('ERR-ASSIST-031', 'niveau inconnu');
  elsif (p_questions between 1 and 9999) is not true then
    perform private.refuse('ERR-ASSIST-032', 'nombre de questions invalide');
  elsif (p_price_amount >= 250) is not true then
    perform private.refuse('ERR-ASSIST-033', 'un prix plus bas ne couvre pas les frais de l''opérateur');
  elsif (p_code ~ '^[A-Z0-9_]{3,40}$') is not true or p_active is null then
    perform private.refuse('ERR-ASSIST-034', 'code de pack invalide');
  end if;
  -- Nobody else adds a pack meanwhile.
  lock table public.assistant_question_packs in share row exclusive mode;
  select * into stored from public.assistant_question_packs where code = p_code;
  perform private.record_change('question_pack.set', 'question_pack', p_code, to_jsonb(stored),
    jsonb_build_object('questions', p_questions, 'quality', p_quality, 'price_amount', p_price_amount, 'active', p_active),
    p_seen);
  insert into public.assistant_question_packs (code, questions, quality, price_amount, active, sort_order)
  values (p_code, p_questions, p_quality, p_price_amount, p_active,
    (select coalesce(max(sort_order), 0) + 1 from public.assistant_question_packs))
  on conflict (code) do update set questions = excluded.questions, quality = excluded.quality,
    price_amount = excluded.price_amount, active = excluded.active;
end $$;
