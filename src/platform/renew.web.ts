const RENEWED_FOR = 'kestrava.renewedFor';

/**
 * Loads the page anew where its server answers: what the page asks in vain for may have gone with a new version. Once
 * for each version, or a page that stays incomplete would never stand still.
 */
export async function renewApp(): Promise<void> {
  const answer = await fetch(location.href, { cache: 'reload' });
  if (!answer.ok) return;
  const version = String((await answer.text()).match(/<script[^>]* src="[^"]*"/g));
  if (sessionStorage.getItem(RENEWED_FOR) === version) return;
  sessionStorage.setItem(RENEWED_FOR, version);
  location.reload();
}
