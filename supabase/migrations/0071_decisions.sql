-- What staff decide about people, Pages and what they publish, and how it is carried out.

-- Has this account or Page been deleted?
create function private.is_closed(account uuid, page uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from public.accounts where id = account and status = 'DELETED')
    or exists (select from public.pages where id = page and deleted_at is not null)
$$;
revoke execute on function private.is_closed from anon, authenticated;

-- Nobody of the staff decides about themselves, or about a Page that they work for.
create function private.require_impartial(account uuid, page uuid) returns void
language plpgsql stable set search_path = '' as $$
begin
  if private.concerns_caller(account, page) then
    perform private.refuse('ERR-ADMIN-071', 'personne ne décide de sa propre cause');
  end if;
end $$;

-- Nor about what others say of them or that Page: in reviews, and in comments on their posts.
create function private.require_impartial_on(target_type text, target uuid) returns void
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_impartial(null, private.reviewed_page(page_id, product_id))
  from public.reviews where target_type = 'review' and id = target;
  perform private.require_impartial(p.author_account_id, p.author_page_id)
  from public.comments c join public.posts p on p.id = c.post_id where target_type = 'comment' and c.id = target;
end $$;
revoke execute on function private.require_impartial_on from anon, authenticated;

-- Nor do they close whoever reviewed a Page that they work for, nor that person's Pages, whatever the reason is. Those
-- who manage roles may: where all staff work for the platform's own Page, reviewing it would keep anybody safe.
create function private.require_no_critic(account uuid, page uuid) returns void
language plpgsql stable security definer set search_path = '' as $$
declare
  person uuid := coalesce(account, (select owner_account_id from public.pages where id = page));
begin
  if not private.is_staff('PERM-299') and exists (
    select from public.reviews r
    where r.status = 'PUBLISHED'
      and (r.account_id = person
        or r.author_page_id = any (array(select id from public.pages where id = page or owner_account_id = person)))
      and private.concerns_caller(null, private.reviewed_page(r.page_id, r.product_id)))
  then
    perform private.refuse('ERR-ADMIN-077', 'a donné un avis sur une Page de l''appelant');
  end if;
end $$;
revoke execute on function private.require_no_critic from anon, authenticated;

-- Whoever may not take somebody's role may not get around it by closing the account, nor give it back by opening it.
create function private.require_right_over(account uuid) returns void
language plpgsql stable set search_path = '' as $$
begin
  if private.has_role(account) and not private.is_staff('PERM-299') then
    perform private.refuse('ERR-ADMIN-076', 'réservé à qui gère les rôles');
  end if;
end $$;

-- What a removed product said, and its places in ranges: its row stays readable, and gets this back with an accepted
-- appeal.
create table private.withheld_products (
  product_id uuid primary key references products on delete cascade,
  description text,
  how_to_use text,
  in_ranges jsonb not null
);

-- Takes the reported thing away. False when somebody did so before.
create function private.remove_content(target_type text, target uuid) returns boolean
language plpgsql security definer set search_path = '' as $$
begin
  case target_type
    when 'post' then
      update public.posts set status = 'REMOVED' where id = target and status = 'PUBLISHED';
    when 'comment' then
      update public.comments set status = 'REMOVED' where id = target and status = 'PUBLISHED';
    when 'review' then
      update public.reviews set status = 'REMOVED' where id = target and status = 'PUBLISHED';
    when 'product' then
      perform from public.products where id = target and deleted_at is null for no key update;
      if found then
        insert into private.withheld_products
        select id, description, how_to_use,
          (select coalesce(jsonb_agg(i), '[]') from public.product_range_items i where i.product_id = target)
        from public.products where id = target;
        perform private.remove_product(target);
        return true;
      end if;
    when 'image_scan' then
      perform private.moderate_picture(url, '{MASK}') from public.image_moderation_scans where id = target;
    else
      perform private.refuse('ERR-MOD-042', 'un compte ou une Page n''a pas de contenu à retirer');
  end case;
  return found;
end $$;
revoke execute on function private.remove_content from anon, authenticated;

-- Shows again what a decision removed, unless its author has been deleted since, or it was removed once more.
create function private.restore_content(decision uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  removal record;
begin
  select c.target_type, c.target_id, d.created_at into removal
  from public.moderation_decisions d join public.moderation_cases c on c.id = d.case_id
  where d.id = decision and d.action = 'REMOVE_CONTENT' and d.restored_at is null
    and not private.is_closed(d.account_id, d.page_id)
    and not exists (
      select from public.moderation_decisions later
      where later.case_id = c.id and later.action = 'REMOVE_CONTENT' and later.created_at > d.created_at);
  case removal.target_type
    when 'post' then
      update public.posts set status = 'PUBLISHED' where id = removal.target_id and status = 'REMOVED';
    when 'comment' then
      update public.comments set status = 'PUBLISHED' where id = removal.target_id and status = 'REMOVED';
    when 'review' then
      update public.reviews set status = 'PUBLISHED' where id = removal.target_id and status = 'REMOVED';
    when 'product' then
      with withheld as (
        delete from private.withheld_products where product_id = removal.target_id returning *
      ), ranged as (
        insert into public.product_range_items
        select place.* from withheld, jsonb_populate_recordset(null::public.product_range_items, in_ranges) place
        on conflict do nothing
      )
      update public.products p set deleted_at = null, description = w.description, how_to_use = w.how_to_use
      from withheld w where p.id = w.product_id;
    when 'image_scan' then
      update public.image_moderation_scans set restored_at = now() where id = removal.target_id;
      perform private.moderate_picture(url, '{}') from public.image_moderation_scans where id = removal.target_id;
    else
      return;
  end case;
  if found then
    update public.moderation_decisions set restored_at = now() where id = decision;
  end if;
end $$;
revoke execute on function private.restore_content from anon, authenticated;

-- Closes an account or a Page for good: this is never lifted. Who it was stays known, so that nobody comes back with
-- the same address, and its person can still read why; nothing that they published stays, nor what was theirs alone.
create function private.ban(account uuid, page uuid, decision uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  closed_pages constant uuid[] := array(
    select id from public.pages where deleted_at is null and (id = page or owner_account_id = account));
begin
  if account is not null then
    update public.accounts set status = 'DELETED', deleted_at = now() where id = account;
    update public.posts set status = 'REMOVED' where author_account_id = account and status = 'PUBLISHED';
    update public.comments set status = 'REMOVED' where author_account_id = account and status = 'PUBLISHED';
    -- Pages before their products, reviews before what is rated anew without them, and all products at once.
    perform from public.pages where id = any (closed_pages) order by id for no key update;
    perform private.hold_products(
      array(select product_id from public.reviews where account_id = account for no key update)
      || array(select id from public.products where page_id = any (closed_pages) and deleted_at is null));
    update public.reviews set status = 'REMOVED' where account_id = account and status = 'PUBLISHED';
    update public.review_replies set deleted_at = now() where account_id = account and deleted_at is null;
    delete from public.shares where account_id = account;
    perform private.forget_private_data(account, null);
    delete from public.admin_role_assignments where account_id = account;
    perform private.end_plan(account, null);
  end if;
  perform private.remove_page(id) from unnest(closed_pages) id;

  update public.sanctions set lifted_at = now()
  where type = 'SUSPEND' and lifted_at is null and (account_id = account or page_id = any (closed_pages));
  insert into public.sanctions (account_id, page_id, type, decision_id)
  select account, null::uuid, 'DELETE', decision where account is not null
  union all
  select null, id, 'DELETE', decision from unnest(closed_pages) id;
end $$;
revoke execute on function private.ban from anon, authenticated;

create function admin_apply_decision(
  p_target_type text,
  p_target_id uuid,
  p_action text,
  p_rationale text default null,
  p_duration_days integer default null,
  p_severity text default null,
  -- For who decides on an open case: somebody else may have closed it meanwhile.
  p_if_open boolean default false
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  about public.moderation_cases;
  decision uuid;
begin
  perform private.require_staff('PERM-MODERATION');
  if coalesce(p_action, '') not in ('DISMISS', 'WARN', 'REMOVE_CONTENT', 'SUSPEND', 'DELETE')
    or p_action = 'DELETE' and p_target_type not in ('account', 'page')
    or p_action = 'WARN' and coalesce(p_severity, '') not in ('LOW', 'MEDIUM', 'HIGH')
    or p_action = 'SUSPEND' and coalesce(p_duration_days, 0) not between 1 and 9999
  then
    perform private.refuse('ERR-ADMIN-090', 'décision inconnue ou incomplète');
  end if;

  about := private.open_case(p_target_type, p_target_id);
  perform private.hold_standing(about.account_id, about.page_id);
  select * into about from public.moderation_cases where id = about.id for update;
  if about.status <> 'OPEN' and (p_if_open or p_action = 'WARN') then
    -- The same decision again was sent twice by a bad network.
    if exists (
      select from public.moderation_decisions d
        join private.audit_log l on l.occurred_at >= d.created_at and l.details ->> 'decision' = d.id::text
      where d.case_id = about.id and d.created_at > now() - interval '10 minutes' and l.actor_account_id = auth.uid()
        and d.action = p_action and d.severity is not distinct from p_severity
        and d.rationale is not distinct from private.clean(p_rationale))
    then
      return;
    elsif p_if_open then
      perform private.refuse('ERR-MOD-044', 'dossier déjà tranché');
    end if;
  end if;

  if p_action in ('WARN', 'SUSPEND', 'DELETE') and private.is_closed(about.account_id, about.page_id) then
    perform private.refuse('ERR-MOD-040', 'déjà supprimé définitivement');
  elsif p_action <> 'DISMISS' and coalesce(about.account_id, about.page_id) is null then
    perform private.refuse('ERR-MOD-031', 'on ne sait plus de qui cela venait');
  end if;
  -- The same warning again was sent twice by a bad network.
  if p_action = 'WARN' and exists (
    select from public.moderation_decisions
    where case_id = about.id and action = 'WARN' and severity = p_severity
      and rationale is not distinct from private.clean(p_rationale) and created_at > now() - interval '10 minutes')
  then
    return;
  end if;
  if p_action in ('SUSPEND', 'DELETE') then
    if about.account_id = auth.uid() then
      perform private.refuse('ERR-MOD-037', 'personne ne se suspend ou ne se supprime soi-même');
    end if;
    perform private.require_right_over(about.account_id);
    perform private.require_no_critic(about.account_id, about.page_id);
  end if;
  perform private.require_impartial(about.account_id, about.page_id);
  perform private.require_impartial_on(p_target_type, p_target_id);
  if p_action = 'SUSPEND' then
    -- One whose time is up may still wait for the job that ends it.
    update public.sanctions set lifted_at = now()
    where type = 'SUSPEND' and lifted_at is null and ends_at <= now()
      and (account_id = about.account_id or page_id = about.page_id);
    if exists (
      select from public.sanctions
      where type = 'SUSPEND' and lifted_at is null
        and (account_id = about.account_id or page_id = about.page_id))
    then
      perform private.refuse('ERR-MOD-038', 'une suspension est déjà en cours');
    end if;
  end if;
  if p_action = 'DISMISS' and p_target_type = 'image_scan' then
    perform private.keep_hidden(p_target_id);
  elsif p_action = 'REMOVE_CONTENT' and not private.remove_content(p_target_type, p_target_id) then
    perform private.refuse('ERR-MOD-040', 'déjà retiré');
  end if;

  insert into public.moderation_decisions
    (case_id, account_id, page_id, action, rationale, severity, duration_days)
  values (
    about.id,
    case when p_action <> 'DISMISS' then about.account_id end,
    case when p_action <> 'DISMISS' then about.page_id end,
    p_action,
    private.clean(p_rationale),
    case p_action when 'WARN' then p_severity end,
    case p_action when 'SUSPEND' then p_duration_days end)
  returning id into decision;
  update public.moderation_cases set status = case p_action when 'DISMISS' then 'DISMISSED' else 'RESOLVED' end
  where id = about.id;

  if p_action = 'SUSPEND' then
    insert into public.sanctions (account_id, page_id, type, ends_at, decision_id)
    values (about.account_id, about.page_id, 'SUSPEND', now() + make_interval(days => p_duration_days), decision);
  elsif p_action = 'DELETE' then
    perform private.ban(about.account_id, about.page_id, decision);
  end if;
  perform private.record_action('decision.' || lower(p_action), p_target_type, p_target_id::text,
    jsonb_build_object('decision', decision));
end $$;

-- Lifting twice changes nothing.
create function lift_moderation_sanction(p_sanction_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  sanction public.sanctions;
begin
  perform private.require_staff('PERM-MODERATION');
  perform private.hold_standing(account_id, page_id) from public.sanctions where id = p_sanction_id;
  select * into sanction from public.sanctions where id = p_sanction_id for update;
  if sanction.id is null then
    perform private.refuse('ERR-MOD-031', 'sanction introuvable');
  end if;
  perform private.require_impartial(sanction.account_id, sanction.page_id);
  if sanction.type = 'DELETE' then
    perform private.refuse('ERR-MOD-041', 'une suppression définitive ne se lève pas');
  elsif sanction.lifted_at is null then
    perform private.require_right_over(sanction.account_id);
    update public.sanctions set lifted_at = now() where id = sanction.id;
    perform private.record_action('sanction.lift',
      case when sanction.page_id is null then 'account' else 'page' end,
      coalesce(sanction.account_id, sanction.page_id)::text, jsonb_build_object('sanction', sanction.id));
  end if;
end $$;


-- Appeals --------------------------------------------------------------------------------------------------

-- An accepted appeal lifts what the contested decision imposed and brings back what it removed, in one step:
-- nobody is told that they are free while they are not. Answers when removed content came back, if it did.
create function admin_resolve_appeal(p_appeal_id uuid, p_outcome text) returns timestamptz
language plpgsql security definer set search_path = '' as $$
declare
  appeal public.ai_appeals;
  contested public.moderation_decisions;
begin
  perform private.require_staff('PERM-APPEALS');
  if coalesce(p_outcome, '') not in ('ACCEPTED', 'REJECTED') then
    perform private.refuse('ERR-ADMIN-090', 'décision inconnue');
  end if;
  select d.* into contested
  from public.ai_appeals a join public.moderation_decisions d on d.id = a.decision_id where a.id = p_appeal_id;
  perform private.hold_standing(contested.account_id, contested.page_id);
  select * into appeal from public.ai_appeals where id = p_appeal_id for update;
  if appeal.id is null then
    perform private.refuse('ERR-MOD-031', 'contestation introuvable');
  end if;
  perform private.require_impartial(coalesce(contested.account_id, appeal.account_id), contested.page_id);
  perform private.require_impartial_on(target_type, target_id)
  from public.moderation_cases where id = contested.case_id;
  if appeal.status = 'RESOLVED' then
    -- The same answer again was sent twice by a bad network.
    if appeal.reviewed_by = auth.uid() and appeal.outcome = p_outcome then
      return contested.restored_at;
    end if;
    perform private.refuse('ERR-MOD-043', 'contestation déjà tranchée');
  end if;
  if p_outcome = 'ACCEPTED' then
    perform public.lift_moderation_sanction(id) from public.sanctions
    where decision_id = appeal.decision_id and lifted_at is null;
    perform private.restore_content(appeal.decision_id);
  end if;
  update public.ai_appeals
  set status = 'RESOLVED', outcome = p_outcome, reviewed_by = auth.uid(), reviewed_at = now()
  where id = appeal.id;
  -- Who has left the Page's team since can't read it any more.
  if contested.page_id is null or appeal.account_id in (
    select account_id from public.page_members where page_id = contested.page_id and accepted_at is not null
    union all
    select owner_account_id from public.pages where id = contested.page_id)
  then
    perform private.notify('APPEAL_' || p_outcome, to_account => appeal.account_id,
      target_type => 'moderation_decision', target_id => appeal.decision_id::text);
  end if;
  perform private.record_action('appeal.' || case p_outcome when 'ACCEPTED' then 'accept' else 'reject' end,
    'appeal', appeal.id::text, jsonb_build_object('decision', appeal.decision_id));
  return (select restored_at from public.moderation_decisions where id = appeal.decision_id);
end $$;


-- What a case is about -------------------------------------------------------------------------------------
-- Staff also see what was removed.

create function admin_open_moderation_case(p_target_type text, p_target_id uuid) returns uuid
language plpgsql security definer set search_path = '' as $$
declare
  about public.moderation_cases;
begin
  perform private.require_staff('PERM-MODERATION');
  -- Who only looks leaves no work to others: a report opens it.
  about := private.open_case(p_target_type, p_target_id, 'DISMISSED');
  perform private.record_action('case.open', p_target_type, p_target_id::text);
  return about.id;
end $$;

create function admin_get_post(p_post_id uuid)
returns table (
  id uuid, is_page boolean, author_name text, author_handle text, body text, media_urls text[], is_removed boolean
)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-MODERATION');
  return query
  select p.id, p.author_page_id is not null, coalesce(page.name, person.display_name),
    coalesce(page.handle, person.handle), p.body,
    array(select m.url from public.post_media m where m.post_id = p.id order by m.position), p.status = 'REMOVED'
  from public.posts p
    left join public.pages page on page.id = p.author_page_id
    left join public.profiles person on person.account_id = p.author_account_id
  where p.id = p_post_id;
end $$;

create function admin_get_comment(p_comment_id uuid)
returns table (
  is_page boolean, author_name text, author_handle text, body text, post_id uuid, is_removed boolean
)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-MODERATION');
  return query
  select c.author_page_id is not null, coalesce(page.name, person.display_name),
    coalesce(page.handle, person.handle), c.body, c.post_id, c.status = 'REMOVED'
  from public.comments c
    left join public.pages page on page.id = c.author_page_id
    left join public.profiles person on person.account_id = c.author_account_id
  where c.id = p_comment_id;
end $$;

create function admin_get_product(p_product_id uuid)
returns table (
  id uuid, page_name text, page_handle text, image_url text, name text, brand text, price_amount integer,
  price_currency text, is_removed boolean
)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-MODERATION');
  return query
  select p.id, page.name, page.handle,
    (select m.url from public.product_media m where m.product_id = p.id order by m.position limit 1),
    p.name, p.brand, p.price_amount, p.price_currency, p.deleted_at is not null
  from public.products p join public.pages page on page.id = p.page_id
  where p.id = p_product_id;
end $$;

create function admin_get_review(p_review_id uuid)
returns table (
  is_page boolean, author_name text, author_handle text, body text, rating smallint, reviewed_name text,
  is_removed boolean
)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-MODERATION');
  return query
  select r.author_page_id is not null, coalesce(author.name, person.display_name),
    coalesce(author.handle, person.handle), r.body, r.rating, coalesce(shop.name, product.name), r.status = 'REMOVED'
  from public.reviews r
    left join public.pages author on author.id = r.author_page_id
    left join public.profiles person on person.account_id = r.account_id
    left join public.pages shop on shop.id = r.page_id
    left join public.products product on product.id = r.product_id
  where r.id = p_review_id;
end $$;

-- The picture, and where it is shown. One that nothing shows has no place to go back to.
create function admin_get_image_moderation_scan(p_scan_id uuid)
returns table (
  id uuid, signal text, confidence numeric, already_restored boolean, url text, target_type text, target_id uuid
)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-MODERATION');
  return query
  select s.id, s.signal, s.confidence, s.restored_at is not null, s.url, shown.target_type, shown.target_id
  from public.image_moderation_scans s left join private.place_of_picture(s.url) shown on true
  where s.id = p_scan_id;
end $$;

create function admin_restore_image_media(p_scan_id uuid, p_rationale text default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  about public.moderation_cases;
  picture text;
begin
  perform private.require_staff('PERM-MODERATION');
  about := private.open_case('image_scan', p_scan_id);
  perform private.require_impartial(about.account_id, about.page_id);
  update public.image_moderation_scans set restored_at = now() where id = p_scan_id and restored_at is null
  returning url into picture;
  if picture is null then
    return;
  end if;
  perform private.moderate_picture(picture, '{}');
  insert into public.moderation_decisions (case_id, action, rationale)
  values (about.id, 'DISMISS', private.clean(p_rationale));
  update public.moderation_cases set status = 'RESOLVED' where id = about.id;
  perform private.record_action('image.restore', 'image_scan', p_scan_id::text);
end $$;


-- What was deleted -----------------------------------------------------------------------------------------

-- Who was deleted may try to come back with the same account.
create table private.attempts_after_deletion (
  account_id uuid primary key references public.accounts on delete cascade,
  attempts integer not null,
  last_at timestamptz not null
);

create function private.note_attempt_after_deletion() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  insert into private.attempts_after_deletion as noted
  select id, 1, now() from public.accounts
  where id = (to_jsonb(new) ->> tg_argv[0])::uuid and status = 'DELETED' and erased_at is null
  on conflict (account_id) do update set attempts = noted.attempts + 1, last_at = now();
  return null;
end $$;
create trigger note_attempt_after_deletion after update of last_sign_in_at on auth.users for each row
  when (new.last_sign_in_at is distinct from old.last_sign_in_at)
  execute function private.note_attempt_after_deletion('id');
-- Wrong passwords.
create trigger note_attempt_after_deletion after update on private.sign_in_attempts
  for each row execute function private.note_attempt_after_deletion('account_id');

-- What staff deleted: those who left by themselves are nobody's business any more.
create function private.deletion_of(account uuid, page uuid) returns table (rationale text)
language sql stable security definer set search_path = '' as $$
  select d.rationale
  from public.sanctions s left join public.moderation_decisions d on d.id = s.decision_id
  where s.type = 'DELETE' and (s.account_id = account or s.page_id = page)
  order by s.created_at desc limit 1
$$;
revoke execute on function private.deletion_of from anon, authenticated;

create function admin_get_deleted_accounts()
returns table (
  id uuid, display_name text, handle text, phone text, rationale text, deleted_at timestamptz,
  connection_attempts integer, last_attempt_at timestamptz
)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-MODERATION');
  return query
  select a.id, p.display_name, p.handle, coalesce(a.phone, a.declared_phone), deletion.rationale,
    a.deleted_at, coalesce(noted.attempts, 0), noted.last_at
  from public.accounts a
    cross join lateral private.deletion_of(a.id, null) deletion
    left join public.profiles p on p.account_id = a.id
    left join private.attempts_after_deletion noted on noted.account_id = a.id
  where a.status = 'DELETED' and a.erased_at is null
  order by a.deleted_at desc, a.id;
end $$;

create function admin_get_deleted_pages()
returns table (
  id uuid, name text, handle text, owner_name text, owner_handle text, rationale text, deleted_at timestamptz
)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-MODERATION');
  return query
  select page.id, page.name, page.handle, owner.display_name, owner.handle, deletion.rationale, page.deleted_at
  from public.pages page
    cross join lateral private.deletion_of(null, page.id) deletion
    left join public.profiles owner on owner.account_id = page.owner_account_id
  where page.deleted_at is not null
  order by page.deleted_at desc, page.id;
end $$;
