-- Buying: a payment is recorded, handed to the aggregator by the function `payment-initiate`, and
-- settled by the aggregator's signed callback. What it bought is granted here and nowhere else.

create view private.offers as
  select 'PLAN' as kind, code as item, null as quality, 1 as quantity,
    price_amount as amount, price_currency as currency
  from public.subscription_plans
  union all
  select 'CREDIT_PACK', code, null, credits, price_amount, price_currency
  from public.scanner_credit_packs where active
  union all
  select 'SCAN_PASS', action, quality, 1, price_amount, price_currency
  from public.scanner_pay_per_use_prices where active
  union all
  select 'QUESTION_PACK', code, quality, questions, price_amount, price_currency
  from public.assistant_question_packs where active;

-- What its buyer goes on with: the earlier payment that they were given in its place, if there is one.
create function private.current_payment(payment public.payments) returns public.payments
language sql stable set search_path = '' as $$
  select * from public.payments where id = coalesce(payment.replaced_by, payment.id)
$$;

-- The plan that makes room for this one once it is paid: a paid one ends, one without an end waits.
create function private.makes_room(account uuid, page uuid, plan text) returns setof public.subscriptions
language sql stable set search_path = '' as $$
  select * from public.subscriptions
  where status = 'ACTIVE' and (ends_at > now() or ends_at is null) and plan_code <> plan
    and (subject_page_id = page or (page is null and subject_account_id = account))
$$;

-- The same for whoever is about to pay, with the days that the new plan lasts longer by what is left of the old one.
create function get_plan_change(p_tier text, p_page_id uuid default null)
returns table (tier text, ends_at timestamptz, days_kept integer)
language sql stable security definer set search_path = '' as $$
  select former.tier, s.ends_at,
    floor(extract(epoch from private.time_for(private.paid_rest(s), next.price_amount)) / 86400)::integer
  from public.subscription_plans next,
    private.makes_room(auth.uid(), p_page_id, next.code) s
    join public.subscription_plans former on former.code = s.plan_code
  where next.code = case when p_page_id is null then 'PROFILE_' else 'PAGE_' end || p_tier
    and (p_page_id is null or private.is_member(p_page_id))
$$;

-- A plan binds the Page; the rest may be bought by all who work for it.
create function private.may_buy_for(page uuid, kind text) returns boolean
language sql stable set search_path = '' as $$
  select case when kind = 'PLAN' then private.may_act_as(page, 'OWNER', 'ADMIN') else private.may_act_as(page) end
$$;

-- Does it still make room as its buyer was told? They were told nothing where none did. A colleague may have paid
-- for another plan since, or for one more month of that one.
create function private.is_change_known(account uuid, page uuid, plan text, told text, told_end timestamptz)
returns boolean
language sql stable set search_path = '' as $$
  select coalesce(
    (select (former.tier, s.ends_at) is not distinct from (told, told_end)
     from private.makes_room(account, page, plan) s join public.subscription_plans former on former.code = s.plan_code),
    told is null)
$$;

-- Is the Page about to be erased, with its owner's account? Nothing is sold to it any more.
create function private.is_leaving(page uuid) returns boolean
language sql stable set search_path = '' as $$
  select exists (
    select from public.pages p join public.accounts owner on owner.id = p.owner_account_id
    where p.id = page and owner.deletion_requested_at is not null)
$$;

-- Records what the caller is about to pay, at our price. The same key asked again gives the payment
-- that is already there, so that a request whose answer was lost is not paid twice. `seen` is what the buyer was
-- shown, with the names of the columns of `payments`: nobody pays another price, or for less, or ends a plan unasked.
create function private.open_payment(
  kind text, item text, quality text, page uuid, key uuid, method text, seen jsonb, by_hand boolean default false
) returns public.payments
language plpgsql set search_path = '' as $$
declare
  caller constant uuid := auth.uid();
  -- Once it is paid, another plan runs: that makes no other payment of it.
  terms constant jsonb := seen - array['replaces', 'replaces_until'];
  payment public.payments;
  offer private.offers;
begin
  perform private.require_good_standing();
  -- One request of a person after the other: a repeated one has to find the first.
  perform from public.accounts where id = caller for no key update;

  select * into payment from public.payments where account_id = caller and idempotency_key = key;
  if found then
    if (payment.kind, payment.item, payment.page_id, payment.payment_method)
        is distinct from (kind, item, page, method)
      or (kind = 'SCAN_PASS' and payment.quality is distinct from quality)
      or (to_jsonb(payment) @> terms) is not true
    then
      perform private.refuse('ERR-CREDIT-011', 'cette demande d''achat a déjà été utilisée');
    end if;
    return private.current_payment(payment);
  end if;

  if page is not null and not private.may_buy_for(page, kind) then
    perform private.refuse('ERR-PAY-007', 'tu ne gères pas cette Page');
  elsif private.is_leaving(page) then
    perform private.refuse('ERR-PAY-024', 'cette Page sera supprimée avec le compte de son propriétaire');
  elsif key is null or method is null or method not in ('MOBILE_MONEY', 'CARD')
    -- No card can be charged yet, and staff give nothing but plans.
    or (method = 'CARD' and kind <> 'PLAN')
  then
    perform private.refuse('ERR-PAY-019', 'ce moyen de paiement n''est pas encore disponible');
  elsif (select count(*) from public.payments p
      where p.account_id = caller and p.created_at > now() - interval '10 minutes') >= 10
  then
    perform private.refuse('ERR-PAY-009', 'trop de demandes de paiement récentes');
  end if;

  select * into offer from private.offers o
  where o.kind = open_payment.kind and o.item = open_payment.item
    and (open_payment.kind <> 'SCAN_PASS' or o.quality = open_payment.quality);
  if not found then
    perform case kind
      when 'PLAN' then private.refuse('ERR-PAY-008', 'cette formule n''est pas valide pour ce type de compte')
      when 'CREDIT_PACK' then private.refuse('ERR-CREDIT-009', 'ce pack de crédits n''est plus disponible')
      when 'SCAN_PASS' then private.refuse('ERR-SCANPASS-004', 'ce niveau ne se paie pas à l''unité')
      else private.refuse('ERR-ASSIST-035', 'ce pack n''est pas disponible')
    end;
  elsif kind = 'PLAN' and exists (
    select from public.subscriptions s
    where s.status = 'ACTIVE' and s.plan_code = item and s.ends_at is null
      and (s.subject_page_id = page or (page is null and s.subject_account_id = caller)))
  then
    perform private.refuse('ERR-PAY-020', 'cette formule n''a pas de fin : il n''y a rien à payer');
  elsif kind = 'CREDIT_PACK' and private.tier_of(caller, page) = 'FREE' then
    perform private.refuse('ERR-CREDIT-016', 'les packs de crédits sont réservés aux abonnés');
  elsif (terms ? 'amount' and to_jsonb(offer) @> terms) is not true
    or kind = 'PLAN' and seen ? 'replaces' and not private.is_change_known(
      caller, page, item, seen ->> 'replaces', (seen ->> 'replaces_until')::timestamptz)
  then
    perform private.refuse('ERR-PAY-021', 'l''offre a changé entre-temps');
  end if;

  -- Staff are to see one request for one thing.
  by_hand := by_hand or method = 'CARD';
  select * into payment from public.payments p
  where p.account_id = caller and p.status = 'PENDING' and by_hand and p.awaits_staff
    and p.page_id is not distinct from page
    and (p.kind, p.item, p.amount, p.payment_method) = (offer.kind, offer.item, offer.amount, method)
  limit 1;
  if found then
    return payment;
  end if;

  insert into public.payments
    (account_id, page_id, idempotency_key, kind, item, quality, quantity, amount, currency, payment_method,
     awaits_staff, replaces, replaces_until)
  values (caller, page, key, offer.kind, offer.item, offer.quality, offer.quantity, offer.amount, offer.currency,
    method, by_hand, seen ->> 'replaces', (seen ->> 'replaces_until')::timestamptz)
  returning * into payment;
  return payment;
end $$;

-- `p_by_hand`: where no operator can be asked, staff are.
create function request_subscription_payment(
  p_for text, p_page_id uuid, p_tier text, p_idempotency_key uuid, p_payment_method text, p_seen jsonb,
  p_by_hand boolean default false
) returns payments
language plpgsql security definer set search_path = '' as $$
begin
  if (p_for = 'page') is distinct from (p_page_id is not null) then
    perform private.refuse('ERR-PAY-008', 'cette formule n''est pas valide pour ce type de compte');
  end if;
  return private.open_payment('PLAN',
    case when p_page_id is null then 'PROFILE_' else 'PAGE_' end || coalesce(p_tier, ''), null,
    p_page_id, p_idempotency_key, p_payment_method, p_seen, p_by_hand);
end $$;

create function request_scanner_credit_purchase(
  p_for text, p_page_id uuid, p_pack_code text, p_idempotency_key uuid, p_payment_method text, p_seen jsonb
) returns payments
language plpgsql security definer set search_path = '' as $$
begin
  if (p_for = 'page') is distinct from (p_page_id is not null) then
    perform private.refuse('ERR-CREDIT-007', 'demande d''achat de crédits invalide');
  end if;
  return private.open_payment('CREDIT_PACK', p_pack_code, null, p_page_id, p_idempotency_key, p_payment_method,
    p_seen);
end $$;

create function request_scan_pass_payment(
  p_action text, p_quality text, p_page_id uuid, p_idempotency_key uuid, p_payment_method text, p_seen jsonb
) returns payments
language sql security definer set search_path = '' as $$
  select private.open_payment('SCAN_PASS', p_action, p_quality, p_page_id, p_idempotency_key, p_payment_method,
    p_seen)
$$;

create function request_assistant_pack_payment(
  p_pack_code text, p_page_id uuid, p_idempotency_key uuid, p_payment_method text, p_seen jsonb
) returns payments
language sql security definer set search_path = '' as $$
  select private.open_payment('QUESTION_PACK', p_pack_code, null, p_page_id, p_idempotency_key, p_payment_method,
    p_seen)
$$;


-- The caller's payment, if this phone may be asked for it now. Somebody who has lost sight of a payment,
-- as after closing the app, begins another: they get the first one while the phone is still asked for it, and
-- when it is paid and what it bought lies there unused.
create function begin_payment(p_payment_id uuid, p_network text, p_country text, p_phone text) returns payments
language plpgsql security definer set search_path = '' as $$
declare
  caller constant uuid := auth.uid();
  phone constant text := private.fingerprint(caller || p_phone);
  payment public.payments;
  earlier public.payments;
begin
  perform private.require_good_standing();
  perform from public.accounts where id = caller for no key update;
  select * into payment from public.payments where id = p_payment_id and account_id = caller;
  payment := private.current_payment(payment);
  if payment.status = 'SUCCEEDED' then
    return payment;
  elsif payment.id is null or payment.status <> 'PENDING'
    -- Prices change.
    or payment.created_at < now() - interval '1 day'
  then
    perform private.refuse('ERR-PAY-001', 'ce paiement n''est plus ouvert');
  elsif payment.page_id is not null and not private.may_buy_for(payment.page_id, payment.kind) then
    perform private.refuse('ERR-PAY-007', 'tu ne gères pas cette Page');
  elsif payment.awaits_staff or not exists (
    select from public.payment_network_rates
    where network_code = p_network and currency = payment.currency and payin_available and not payin_otp_required)
  then
    perform private.refuse('ERR-PAY-019', 'ce moyen de paiement n''est pas encore disponible');
  elsif not exists (
    select from public.payment_network_rates where network_code = p_network and country_code = p_country)
  then
    perform private.refuse('ERR-PAY-002', 'ce numéro n''est pas de cet opérateur');
  -- Sent again, as when the operator did not answer. Later on that is a new wish: others may have paid meanwhile.
  elsif payment.initiated_at is not null or payment.asked_at > now() - interval '5 minutes' then
    return payment;
  elsif private.is_leaving(payment.page_id) then
    perform private.refuse('ERR-PAY-024', 'cette Page sera supprimée avec le compte de son propriétaire');
  end if;

  select * into earlier from public.payments p
  where p.account_id = caller and (p.kind, p.item) = (payment.kind, payment.item)
    and (p.quality, p.page_id) is not distinct from (payment.quality, payment.page_id)
    and case p.status
      when 'PENDING' then p.payer = phone and p.amount <= payment.amount and p.asked_at > now() - interval '5 minutes'
        -- Another operator is asked anew: the first one may not know the number, and stay silent.
        and p.network_code = p_network
      when 'SUCCEEDED' then exists (
          select from public.scanner_scan_passes
          where payment_id = p.id and status = 'AVAILABLE' and (expires_at is null or expires_at > now()))
        -- More questions may be wanted on purpose, but hardly at once.
        or p.settled_at > now() - interval '10 minutes' and exists (
          select from public.assistant_question_lots where payment_id = p.id and remaining = questions)
      else false end
  order by p.status = 'SUCCEEDED' desc, p.created_at desc limit 1;
  if found then
    update public.payments set status = 'CANCELLED', settled_at = now(), replaced_by = earlier.id
    where id = p_payment_id;
    return earlier;
  end if;
  if payment.kind = 'PLAN' then
    -- One of a Page's team after the other, and after whatever is being confirmed.
    perform private.hold_plan(caller, payment.page_id);
    -- Two tabs, or two who run a Page. Whoever has ended the plan since wants it anew.
    if exists (
      select from public.payments p join public.subscriptions s on s.plan_code = p.item and s.status = 'ACTIVE'
      where (p.account_id = caller and p.page_id is null and payment.page_id is null and s.subject_account_id = caller
          or p.page_id = payment.page_id and s.subject_page_id = p.page_id)
        and p.item = payment.item and p.status = 'SUCCEEDED' and p.settled_at > now() - interval '10 minutes')
    then
      perform private.refuse('ERR-PAY-022', 'cette formule vient d''être payée');
    elsif exists (
      select from public.payments p
      where p.page_id = payment.page_id and p.kind = 'PLAN' and p.account_id is distinct from caller
        and p.status = 'PENDING' and p.asked_at > now() - interval '5 minutes')
    then
      perform private.refuse('ERR-PAY-025', 'quelqu''un de l''équipe est en train de payer une formule');
    -- It may have been recorded a while ago, and be sent again.
    elsif not private.is_change_known(
      caller, payment.page_id, payment.item, payment.replaces, payment.replaces_until)
    then
      perform private.refuse('ERR-PAY-021', 'l''offre a changé entre-temps');
    end if;
  end if;
  -- The phone may be anybody's.
  perform private.limit_rate('payment', 30, '1 day', 'ERR-PAY-009');
  update public.payments set
    payer = phone, network_code = p_network, asked_at = now(), check_at = now() + interval '3 minutes'
  where id = payment.id returning * into payment;
  return payment;
end $$;


-- Settling --------------------------------------------------------------------------------------------

create function private.grant_purchase(paid public.payments) returns void
language plpgsql set search_path = '' as $$
declare
  -- Whose it is: the Page's, or the payer's own.
  owner constant uuid := case when paid.page_id is null then paid.account_id end;
begin
  case paid.kind
    when 'PLAN' then
      perform private.start_plan(owner, paid.page_id, paid.item, paid.payment_method, paid.amount);
    when 'CREDIT_PACK' then
      perform private.add_scan_credits(owner, paid.page_id, paid.quantity);
    when 'SCAN_PASS' then
      insert into public.scanner_scan_passes (account_id, page_id, payment_id, source, action, quality, expires_at)
      values (owner, paid.page_id, paid.id, 'PURCHASE', paid.item, paid.quality,
        now() + make_interval(days => private.validity_days('SCAN_PASS', owner, paid.page_id)));
    when 'QUESTION_PACK' then
      insert into public.assistant_question_lots
        (account_id, page_id, payment_id, quality, questions, remaining, expires_at)
      values (owner, paid.page_id, paid.id, paid.quality, paid.quantity, paid.quantity,
        now() + make_interval(days => private.validity_days('ASSISTANT_PACK', owner, paid.page_id)));
  end case;
end $$;

-- Why money that came in buys nothing; null where it does.
create function private.why_in_vain(paid public.payments) returns text
language sql stable set search_path = '' as $$
  select case
    when not exists (
      select from public.pages where id = paid.page_id and deleted_at is null
      union all
      select from public.accounts where id = paid.account_id and paid.page_id is null and deleted_at is null)
      then 'payment.buyer_gone'
    -- Staff gave a plan without an end while the phone was asked.
    when paid.kind = 'PLAN' and exists (
      select from public.subscriptions s
      where s.status = 'ACTIVE' and s.ends_at is null
        and (s.subject_page_id = paid.page_id or paid.page_id is null and s.subject_account_id = paid.account_id)
        and (s.plan_code = paid.item or s.created_at > paid.created_at))
      then 'payment.plan_given'
    -- Another plan was paid while the phone was asked: that one stays, unless this is the newer wish and the better
    -- plan.
    when paid.kind = 'PLAN' and exists (
      select from public.subscriptions s join public.payments p on p.kind = 'PLAN' and p.item = s.plan_code
      where s.status = 'ACTIVE' and s.ends_at > now() and s.plan_code <> paid.item
        and (s.subject_page_id = paid.page_id and p.page_id = paid.page_id
          or paid.page_id is null and p.page_id is null
            and s.subject_account_id = paid.account_id and p.account_id = paid.account_id)
        and p.status = 'SUCCEEDED' and p.in_vain is null
        and p.settled_at > coalesce(paid.asked_at, paid.created_at)
        and (coalesce(p.asked_at, p.created_at) > coalesce(paid.asked_at, paid.created_at) or p.amount >= paid.amount))
      then 'payment.plan_bought'
  end
$$;

-- What became of a payment, as the aggregator says: twice, late or out of order. Money that came in
-- is the last word, even after a refusal or after the payment was given up.
create function settle_payment(p_payment_id uuid, p_status text, p_amount integer) returns text
language plpgsql set search_path = '' as $$
declare
  payment public.payments;
  outcome text := p_status;
begin
  select * into payment from public.payments where id = p_payment_id;
  if p_status = 'SUCCEEDED' then
    -- Staff may be giving a plan right now. Before the payment itself, as wherever both are changed.
    perform private.hold_plan(payment.account_id, payment.page_id);
  end if;
  select * into payment from public.payments where id = p_payment_id for update;
  if not found then
    return 'UNKNOWN';
  elsif payment.status in ('SUCCEEDED', p_status)
    -- Of money that came in, only more of it is news: staff may have given the rest back.
    or payment.received is not null and (p_status <> 'SUCCEEDED' or p_amount <= payment.received)
  then
    return payment.status;
  elsif p_status = 'SUCCEEDED' then
    payment.received := coalesce(p_amount, 0);
    payment.in_vain := private.why_in_vain(payment);
    -- More is fine: some operators add their fee.
    if payment.received < payment.amount then
      outcome := 'FAILED';
      payment.in_vain := 'payment.too_little';
    end if;
  end if;
  update public.payments set
    status = outcome, settled_at = now(), payer = null, received = payment.received, in_vain = payment.in_vain,
    refunded_at = null
  where id = p_payment_id;
  if payment.in_vain is not null and p_status = 'SUCCEEDED' then
    perform private.record_action(payment.in_vain, 'payment', p_payment_id::text,
      jsonb_build_object('amount', payment.amount, 'paid', payment.received));
  elsif outcome = 'SUCCEEDED' then
    perform private.grant_purchase(payment);
  end if;
  return outcome;
end $$;
revoke execute on function settle_payment from authenticated;

-- Takes the open payments of which nothing was heard, for `payment-follow-up` to ask the aggregator. Each
-- comes up again, ever later, until it is given up.
create function take_unheard_payments() returns setof uuid
language sql set search_path = '' as $$
  update public.payments set check_at = now() + least(greatest(now() - asked_at, interval '3 minutes'), interval '2 hours')
  where id = any (array(
    select id from public.payments where status = 'PENDING' and check_at <= now()
    order by check_at limit 50 for update skip locked))
  returning id
$$;
revoke execute on function take_unheard_payments from authenticated;

create function jobs.follow_payments(at timestamptz) returns void
language sql set search_path = '' as $$
  select private.call_function('payment-follow-up')
  where exists (select from public.payments where status = 'PENDING' and check_at <= at)
$$;

-- Gives up payments that nobody answered. Staff need longer than phones, and a phone's answer may have gone
-- unheard here: the aggregator has to have been asked since.
create function jobs.close_unanswered_payments(at timestamptz) returns void
language sql set search_path = '' as $$
  update public.payments set status = 'CANCELLED', settled_at = at, payer = null
  where status = 'PENDING' and case
    when awaits_staff then created_at < at - interval '30 days'
    when asked_at is null then created_at < at - interval '1 day'
    else open_at > asked_at + interval '1 day' end
$$;


create function get_scan_pass_payment_status(p_payment_id uuid) returns table (payment_status text, pass_id uuid)
language plpgsql stable security definer set search_path = '' as $$
begin
  return query
    select p.status, pass.id
    from public.payments p left join public.scanner_scan_passes pass on pass.payment_id = p.id
    where p.id = p_payment_id and p.account_id = auth.uid() and p.kind = 'SCAN_PASS';
  if not found then
    perform private.refuse('ERR-SCANPASS-005', 'paiement introuvable');
  end if;
end $$;

create function get_assistant_pack_payment_status(p_payment_id uuid) returns table (payment_status text, lot_id uuid)
language sql stable security definer set search_path = '' as $$
  select p.status, lot.id
  from public.payments p left join public.assistant_question_lots lot on lot.payment_id = p.id
  where p.id = p_payment_id and p.account_id = auth.uid() and p.kind = 'QUESTION_PACK'
$$;


-- Staff -----------------------------------------------------------------------------------------------

-- What staff have to see to: money that came in and bought nothing, which they give back, and then the plans that
-- were asked of them. Who has waited longest comes first.
create function admin_list_payments_to_check()
returns table (
  payment_id uuid, reason text, paid integer, price integer, noted_at timestamptz, account_id uuid,
  page_id uuid, buyer text, plan text
)
language plpgsql stable security definer set search_path = '' as $$
begin
  perform private.require_staff('PERM-PRICING');
  return query
  select p.id, coalesce(p.in_vain, 'payment.awaits_staff'), coalesce(p.received, 0), p.amount,
    coalesce(p.settled_at, p.created_at), p.account_id, page.id, coalesce(page.name, profile.display_name),
    case when p.kind = 'PLAN' then p.item end
  from public.payments p
    left join public.accounts account on account.id = p.account_id
    -- A plan is asked for the Page, but money goes back to who paid it, unless nobody knows any more who that was.
    left join public.pages page on page.id = p.page_id
      and (p.in_vain is null or account.id is null or account.erased_at is not null)
    left join public.profiles profile on profile.account_id = p.account_id
  where p.in_vain is not null and p.refunded_at is null
    or p.awaits_staff and p.status = 'PENDING' and not private.is_leaving(p.page_id)
      and case when p.page_id is null then account.deleted_at else page.deleted_at end is null
  order by p.in_vain is null, 5, p.id;
end $$;

-- The money was given back. Two of the staff may not both do so: the second one is told.
create function admin_settle_refund(p_payment_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  refunded integer;
begin
  perform private.require_staff('PERM-PRICING');
  update public.payments set refunded_at = now()
  where id = p_payment_id and in_vain is not null and refunded_at is null
  returning received into refunded;
  if refunded is null then
    perform private.refuse('ERR-PAY-023', 'ce paiement est déjà traité');
  end if;
  perform private.record_action('payment.refund', 'payment', p_payment_id::text, jsonb_build_object('amount', refunded));
end $$;
