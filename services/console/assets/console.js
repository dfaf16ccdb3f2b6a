// Updates all elements that have an id and "data-refresh" every three seconds, without reloading the page. A tap on an
// SMS message copies its code.

const htmlById = new Map();
for (const element of document.querySelectorAll('[data-refresh]')) htmlById.set(element.id, element.innerHTML);

async function refresh() {
  if (document.hidden) return;
  const response = await fetch(location.href).catch(() => undefined);
  if (!response?.ok) return;
  const newPage = new DOMParser().parseFromString(await response.text(), 'text/html');
  for (const [id, oldHtml] of htmlById) {
    const newHtml = newPage.getElementById(id)?.innerHTML;
    const element = document.getElementById(id);
    // Do not replace an element in which the user is typing.
    if (newHtml === undefined || newHtml === oldHtml || element.contains(document.activeElement)) continue;
    htmlById.set(id, newHtml);
    element.innerHTML = newHtml;
  }
}

if (htmlById.size > 0) setInterval(refresh, 3000);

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
