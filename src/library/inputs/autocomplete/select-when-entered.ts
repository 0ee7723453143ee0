/** The press that enters the field selects its text, as Tab does: what is typed next takes its place. */
export function selectWhenEntered(field: HTMLInputElement): void {
  let isEntering = false;
  field.addEventListener('pointerdown', () => (isEntering = document.activeElement !== field));
  field.addEventListener('click', () => {
    // Who has marked a part by pulling wants just that.
    if (isEntering && field.selectionStart === field.selectionEnd) field.select();
    isEntering = false;
  });
}
