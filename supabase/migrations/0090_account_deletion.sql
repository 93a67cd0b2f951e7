-- Deleting one's own account: asked for by its person, done 30 days later.

create function request_account_deletion() returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require_good_standing();
  -- A second factor does not count: whoever has the session can add one of theirs.
  if not exists (
    select from jsonb_array_elements(coalesce(auth.jwt() -> 'amr', '[]')) entry
    where entry ->> 'method' in ('password', 'otp') and to_timestamp((entry ->> 'timestamp')::bigint) > now() - interval '20 minutes')
  then
    perform private.refuse('ERR-IDENTITY-049', 'confirme de nouveau ton identité');
  end if;
  if private.has_role(auth.uid(), 'PERM-299') and not private.has_role_manager(array(
    select id from public.admin_role_assignments where account_id = auth.uid()))
  then
    perform private.refuse('ERR-ADMIN-075', 'donne d''abord à quelqu''un d''autre le droit de gérer les rôles');
  end if;
  -- A second request does not begin the delay anew.
  update public.accounts set status = 'DELETION_REQUESTED', deletion_requested_at = now()
  where id = auth.uid() and status = 'ACTIVE';
  if found then
    -- Each is an urgent e-mail.
    perform private.limit_rate('deletion', 5, '1 day');
    -- The password was enough for it, and somebody else may have that.
    perform private.queue_email(auth.uid(),
      'Ton compte va être supprimé',
      format(E'Bonjour,\n\nLa suppression de ton compte vient d''être demandée. Il sera effacé pour de bon le %s.\n\nSi tu changes d''avis, ouvre l''application avant ce jour : Paramètres, « Supprimer mon compte », « Annuler la suppression ».\n\nSi ce n''est pas toi, quelqu''un connaît ton mot de passe. Sur l''écran de connexion, choisis « Mot de passe oublié ? » et mets-en un nouveau : la suppression sera annulée.',
        to_char(day, 'DD/MM/YYYY')),
      'Your account is going to be deleted',
      format(E'Hello,\n\nThe deletion of your account has just been requested. It will be erased for good on %s.\n\nIf you change your mind, open the app before that day: Settings, "Delete my account", "Cancel deletion".\n\nIf this wasn''t you, somebody knows your password. On the sign-in screen choose "Forgot your password?" and set a new one: the deletion will be cancelled.',
        to_char(day, 'FMDD FMMonth YYYY')),
      urgent => true)
    from (select (now() + interval '30 days') at time zone 'Africa/Brazzaville' as day) deletion;
  end if;
end $$;

create function private.keep_account(account uuid) returns void
language sql security definer set search_path = '' as $$
  update public.accounts
  set status = case status when 'DELETION_REQUESTED' then 'ACTIVE' else status end, deletion_requested_at = null
  where id = account and deletion_requested_at is not null;
  update public.sanctions set status_before = 'ACTIVE'
  where account_id = account and status_before = 'DELETION_REQUESTED';
$$;
revoke execute on function private.keep_account from anon, authenticated;

-- Open to suspended people: their suspension may last longer than the delay.
create function cancel_account_deletion() returns void
language plpgsql security definer set search_path = '' as $$
begin
  if not private.session_stands()
    or not exists (select from public.accounts where id = auth.uid() and status in ('SUSPENDED', 'BANNED'))
  then
    perform private.require_good_standing();
  end if;
  perform private.keep_account(auth.uid());
end $$;

-- Takes a deletion back that somebody else may have asked for, and tells the account's person why.
create function private.keep_account_after(account uuid, change_fr text, change_en text) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if exists (
    select from public.accounts where id = account and deletion_requested_at is not null and erased_at is null)
  then
    perform private.keep_account(account);
    perform private.queue_email(account,
      'Ton compte est gardé',
      format(E'Bonjour,\n\n%s : la suppression de ton compte est annulée. Si tu veux toujours le supprimer, demande-le de nouveau dans l''application.', change_fr),
      'Your account is kept',
      format(E'Hello,\n\n%s: the deletion of your account is cancelled. If you still want it deleted, ask for it again in the app.', change_en),
      urgent => true);
  end if;
end $$;
revoke execute on function private.keep_account_after from anon, authenticated;

-- Whoever sets a new password after a code sent by e-mail takes the account back from who had the old one.
create function private.keep_recovered_account() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if exists (
    select from public.accounts a join auth.sessions s on s.user_id = a.id
      join auth.mfa_amr_claims code on code.session_id = s.id and code.authentication_method = 'otp'
    where a.id = new.id
      and code.updated_at > greatest(a.deletion_requested_at, now() - interval '1 hour'))
  then
    perform private.keep_account_after(new.id,
      'Tu as choisi un nouveau mot de passe', 'You have chosen a new password');
  end if;
  return null;
end $$;
create trigger keep_recovered_account after update on auth.users for each row
  when (new.encrypted_password is distinct from old.encrypted_password and new.encrypted_password <> '')
  execute function private.keep_recovered_account();

-- A thief who has moved the account may have asked for its deletion since: who gets it back keeps it.
create function private.keep_moved_account() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.keep_account_after(new.id,
    'L''adresse e-mail de ton compte a changé', 'The email address of your account has changed');
  return null;
end $$;
-- Erasing an account takes its address away, and is no such change.
create trigger keep_moved_account after update on auth.users for each row
  when (new.email is distinct from old.email and new.email <> '')
  execute function private.keep_moved_account();


-- What others still need stays, without a name: comments, reactions, reviews, messages, orders and payments.
create function private.erase_account(account uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  -- First, as a sign-out does: what follows is news to its phones, and would hold them meanwhile.
  delete from auth.sessions where user_id = account;
  perform private.remove_page(id) from public.pages where owner_account_id = account and deleted_at is null;
  -- What others bought keeps the shop's name, but not how to reach whoever ran it.
  update public.pages set phone = null, email = null, address = null, description = null
  where owner_account_id = account;
  perform private.end_plan(account, null);

  insert into private.retired_identifiers
  select private.fingerprint(identifier)
  from public.accounts a, unnest(array[private.mailbox(a.email), a.phone]) identifier
  where a.id = account and identifier is not null
  on conflict do nothing;

  -- Before the sign-in data: its changes are no news to anybody now.
  update public.accounts
  set status = 'DELETED', deleted_at = now(), erased_at = now(),
      declared_phone = null, gender = null, birth_year = null
  where id = account;
  delete from auth.identities where user_id = account;
  delete from auth.mfa_factors where user_id = account;
  delete from auth.one_time_tokens where user_id = account;
  -- The authentication service reads no list of users in which one of these two is null.
  update auth.users
  set email = null, phone = null, email_change = '', phone_change = '', encrypted_password = null,
      raw_user_meta_data = '{}'
  where id = account;

  update public.profiles
  set handle = 'supprime.' || left(replace(gen_random_uuid()::text, '-', ''), 20), display_name = 'Compte supprimé',
      bio = null, city = null, country = null, is_verified = false
  where account_id = account;

  -- Shops keep what was sold, but not to whom and where it went.
  update public.orders set contact_name = 'Compte supprimé', contact_phone = null, delivery_note = null
  where buyer_account_id = account
    or buyer_page_id in (select id from public.pages where owner_account_id = account);

  update public.payments set payer = null where account_id = account;
  delete from public.posts where author_account_id = account;
  delete from public.shares where account_id = account;
  delete from public.profile_photos where account_id = account;
  delete from public.profile_photo_history where account_id = account;
  delete from public.devices where account_id = account;
  delete from public.account_settings where account_id = account;
  delete from public.notification_preferences where account_id = account;
  delete from public.platform_presence where account_id = account;
  delete from public.commercial_segments where account_id = account;
  delete from private.emails where account_id = account;
  delete from public.admin_broadcasts where target_id = account;
  update public.admin_notification_automations set target_label = null where target_id = account;
  delete from public.data_export_requests where account_id = account;
  delete from public.ai_appeals where account_id = account;
  delete from public.support_tickets where account_id = account;
  perform private.forget_private_data(account, null);
  delete from public.scanner_runs where account_id = account;
  delete from public.notifications where account_id = account;
  delete from public.bookmarks where account_id = account;
  delete from public.cart_items where account_id = account;
  delete from public.seller_contacts where buyer_account_id = account;
  delete from public.message_requests where account in (from_account_id, to_account_id);
  delete from public.friendships where account in (account_a_id, account_b_id);
  delete from public.follows where account in (follower_account_id, target_account_id);
  delete from public.page_members where account_id = account;
  delete from public.admin_role_assignments where account_id = account;
  delete from public.admin_moderation_queue_views where account_id = account;
  delete from public.image_moderation_alert_recipients where account_id = account;
  delete from private.withheld_pictures where owner_id = account;
  -- What they sent for themselves doesn't wait.
  update private.uploads set kept_until = '-infinity'
  where account_id = account and page_id is null and kept_until is not null;
end $$;
revoke execute on function private.erase_account from anon, authenticated;

create function jobs.erase_accounts(at timestamptz) returns void
language sql set search_path = '' as $$
  -- Its person may take the wish back at this very moment.
  select private.do_each('private.erase_account(id) from (
    select id from public.accounts where id = $1 and deletion_requested_at is not null for no key update) still', array(
    select id from public.accounts where deletion_requested_at <= at - interval '30 days' and erased_at is null
    order by deletion_requested_at limit 10000), at)
$$;
