/** Whatever opens next is the answer to it, and no key goes on with what an earlier test has typed. */
export function pressButton(): void {
  const button = document.body.appendChild(document.createElement('button'));
  button.click();
  button.remove();
}
