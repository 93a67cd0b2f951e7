-- What staff decide about people, Pages and what they publish, and how it is carried out.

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
      perform from public.products where id = target and deleted_at is null for update;
      if found then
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

-- Closes an account or a Page for good. The account's data stays, so that nobody comes back with the same
-- address, and its person can still read why; nothing that they published does.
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
    update public.reviews set status = 'REMOVED' where account_id = account and status = 'PUBLISHED';
    delete from public.shares where account_id = account;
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
  p_severity text default null
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  about public.moderation_cases;
  decision uuid;
  is_closed boolean;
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
  -- One decision at a time about the same person or Page.
  perform from public.accounts where id = about.account_id for update;
  perform from public.pages where id = about.page_id for update;
  is_closed := exists (select from public.accounts where id = about.account_id and status = 'DELETED')
    or exists (select from public.pages where id = about.page_id and deleted_at is not null);

  if p_action in ('WARN', 'SUSPEND', 'DELETE') then
    if is_closed then
      perform private.refuse('ERR-MOD-040', 'déjà supprimé définitivement');
    elsif coalesce(about.account_id, about.page_id) is null then
      perform private.refuse('ERR-MOD-031', 'on ne sait plus de qui cela venait');
    end if;
  end if;
  if p_action in ('SUSPEND', 'DELETE') then
    if about.account_id = auth.uid() then
      perform private.refuse('ERR-MOD-037', 'personne ne se suspend ou ne se supprime soi-même');
    -- Whoever may not take somebody's role may not get around it, either.
    elsif private.has_role(about.account_id) and not private.is_staff('PERM-299') then
      perform private.refuse('ERR-ADMIN-071', 'réservé à qui gère les rôles');
    end if;
  end if;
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
  if p_action = 'REMOVE_CONTENT' and not private.remove_content(p_target_type, p_target_id) then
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
  select * into sanction from public.sanctions where id = p_sanction_id for update;
  if sanction.id is null then
    perform private.refuse('ERR-MOD-031', 'sanction introuvable');
  elsif sanction.type = 'DELETE' then
    perform private.refuse('ERR-MOD-041', 'une suppression définitive ne se lève pas');
  elsif sanction.lifted_at is null then
    update public.sanctions set lifted_at = now() where id = sanction.id;
    perform private.record_action('sanction.lift',
      case when sanction.page_id is null then 'account' else 'page' end,
      coalesce(sanction.account_id, sanction.page_id)::text, jsonb_build_object('sanction', sanction.id));
  end if;
end $$;
