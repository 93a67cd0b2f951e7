/*
 * Stores two versions of one assistant's prompt, both derived from the default that the function
 * itself ships with, so the demo follows when that text changes. The versions are written one
 * after the other, the active one first, and each also moves the agent's version counter, which
 * therefore ends at 2.
 */
import type { Backend } from '../../local/backend.ts';
import { BEAUTY_ASSISTANT_DEFAULT_PROMPT as PROMPT } from '../functions/beauty-assistant/prompt.ts';
import type { Ids } from './members.ts';

/** What the team has told the assistant so far: a version in force, and a newer draft. */
export async function addPrompts({ db }: Backend, ids: Ids): Promise<void> {
  // `replace` with a string changes the first match only, and gives the text back untouched when
  // there is none. The default prompt must therefore contain this exact phrase; if it is reworded
  // there, the draft becomes a copy of the active version without any error.
  const draft = PROMPT.replace('en 250 mots au plus', 'en 150 mots au plus');
  // The place in the array decides both number and state: place 0 becomes version 1, place 1
  // becomes version 2. Swapping the two would put the draft in force.
  for (const [place, content] of [PROMPT, draft].entries()) {
    // True for the first version alone, so exactly one of the two is in force.
    const isActive = place === 0;
    // The update of the agent feeds the insert through `returning`, so counter and version change
    // in one statement or not at all. If no agent has this code, `numbered` is empty and no
    // version is stored, without an error. For the draft the `case` has no `else`, which leaves
    // `activated_at` null.
    await db.query(
      `with numbered as (
         update ai_agents set last_prompt_version = $1 where code = 'AGENT-016' returning code)
       insert into ai_prompt_versions
         (agent_code, version, content, author_admin_id, is_active, activated_at, created_at)
       select code, $1, $2, $3, $4, case when $4 then now() - interval '9 days' end,
         now() - make_interval(days => 10 - 4 * $1) from numbered`,
      [place + 1, content, ids.get('clarisse'), isActive],
    );
  }
}
