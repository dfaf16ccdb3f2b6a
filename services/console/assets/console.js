// Updates all elements that have an id and "data-refresh" every three seconds, without reloading the page. A tap on an
// SMS message copies its code.

const drawn = new Map();
for (const part of document.querySelectorAll('[data-refresh]')) drawn.set(part.id, part.innerHTML);

async function refresh() {
  if (document.hidden) return;
  const answer = await fetch(location.href).catch(() => undefined);
  if (!answer?.ok) return;
  const page = new DOMParser().parseFromString(await answer.text(), 'text/html');
  for (const [id, before] of drawn) {
    const now = page.getElementById(id)?.innerHTML;
    const part = document.getElementById(id);
    // Do not replace an element in which the user is typing.
    if (now === undefined || now === before || part.contains(document.activeElement)) continue;
    drawn.set(id, now);
    part.innerHTML = now;
  }
}

if (drawn.size > 0) setInterval(refresh, 3000);

document.addEventListener('click', ({ target }) => {
  const message = target.closest('.message');
  if (!message) return;
  // Unlike `navigator.clipboard`, this also works without HTTPS.
  getSelection().selectAllChildren(message.querySelector('strong'));
  document.execCommand('copy');
  getSelection().empty();
  message.blur();
  message.classList.add('copied');
  setTimeout(() => message.classList.remove('copied'), 1500);
});
