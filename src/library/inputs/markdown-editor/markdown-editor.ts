/*
 * Edits markdown in a textarea. Toolbar buttons, Tab and Enter all take the same path: the field
 * is read as a text with a selection, a pure function from marked-text returns the new one, and
 * edit applies the difference through the browser so that undo works. Links first wait for the
 * clipboard and give up if the user has moved on. The toolbar is computed from the measured width,
 * which folds groups of buttons into menus.
 */
import {
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  booleanAttribute,
  computed,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { REGEXP_EMAIL, REGEXP_TELEPHONE } from '@sdk';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import {
  WindowResizeEventHandler,
  WindowResizeInfo,
} from '@library/foundation/device/window-resize-event-handler';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { KeyboardKey, isComposing } from '@library/foundation/keyboard-key';
import { Regexps } from '@library/foundation/regexps';
import { ClipboardService } from '@library/kit/clipboard/clipboard-service';
import { DropMenu, DropMenuOption } from '@library/kit/drop-menu/drop-menu';
import { Icon } from '@library/kit/icon/icon';
import { MarkdownRenderer } from '@library/kit/markdown/markdown-renderer';
import { LabelledInput } from '../labelled-input';
import { Textarea } from '../textarea/textarea';
import { MarkedText, changeHeading, continueLists, findChange, insert, toggle, wrap } from './marked-text';

export const layoutSizes = { Normal: 'normal', Compact: 'compact', CompactExtraSmall: 'compact-xs' } as const;

/**
 * Takes the middle out of each matching key: MarkdownEditorBoldLabel gives "Bold". A tool whose
 * label is not in the dictionary thus fails to compile.
 */
type Named = keyof typeof CommonTK extends infer Key
  ? Key extends `MarkdownEditor${infer Name}Label`
    ? Name
    : never
  : never;

/** A button of the toolbar, or a menu of such. */
interface Tool extends DropMenuOption {
  run?: () => unknown;
  options?: Tool[];
}

/** A text in markdown, with a toolbar for its markers. */
@Component({
  selector: 'kn-markdown-editor',
  imports: [DropMenu, Icon, MarkdownRenderer, Textarea, TranslatePipe],
  templateUrl: './markdown-editor.html',
  styleUrl: './markdown-editor.css',
  providers: [provideValueAccessor(() => MarkdownEditor)],
})
export class MarkdownEditor extends LabelledInput<string> {
  /** Offers to show the text as it will be read. */
  readonly preview = input(false, { transform: booleanAttribute });

  /**
   * False until the view exists, as there is no textarea before that.
   */
  readonly focused = computed(() => !!this.area()?.focused());
  protected readonly keys = CommonTK;
  protected readonly sizes = layoutSizes;
  protected readonly showPreview = signal(false);
  protected readonly layoutSize = signal<(typeof layoutSizes)[keyof typeof layoutSizes]>(layoutSizes.Normal);
  protected readonly toolbar = computed(() => this.listTools());

  private readonly clipboard = inject(ClipboardService);
  private readonly text = injectText();
  private readonly area = viewChild(Textarea);
  private readonly box = viewChild.required<ElementRef<HTMLElement>>('box');
  /**
   * True just for the key that follows Escape; any other key resets it.
   */
  private hasEscaped = false;

  constructor() {
    super();
    // Optional: without the handler nothing measures the editor, and the layout stays Normal.
    const windowSize = inject(WindowResizeEventHandler, { optional: true });
    const destroy = inject(DestroyRef);
    // The textarea and the box exist only once the view has been rendered.
    afterNextRender(() => {
      const listener = ({ elementWidth }: WindowResizeInfo) => this.fit(elementWidth);
      windowSize?.register({ listener, reference: this.box(), destroy, fireOnRegister: true });
      this.field.setAttribute('aria-describedby', `${this.fieldId}-hint`);
      this.field.addEventListener('keydown', (event) => this.press(event));
      // Line breaks are caught here and not by their key, so the input type decides, whatever
      // produced it.
      this.field.addEventListener('beforeinput', (event) => this.breakLine(event));
    });
  }

  bold(): void {
    this.edit((marked) => toggle(marked, '**', '**'));
  }

  italic(): void {
    this.edit((marked) => toggle(marked, '*', '*'));
  }

  codeblock(): void {
    // The line breaks are part of the markers, so toggling off removes them together with the
    // fences.
    this.edit((marked) => toggle(marked, '```\n', '\n```'));
  }

  code(): void {
    this.edit((marked) => toggle(marked, '`', '`'));
  }

  quote(): void {
    // With no closing marker, a ">" right before the selection is enough to count as quoted: ">|a"
    // becomes "|a".
    this.edit((marked) => toggle(marked, '>', ''));
  }

  unorderedList(): void {
    this.edit((marked) => wrap(marked, '- ', ''));
  }

  orderedList(): void {
    this.edit((marked) => wrap(marked, '1. ', ''));
  }

  websiteLink(): Promise<void> {
    return this.link('https://', (copied) => Regexps.REGEXP_HTTP_WEBSITE.test(copied) && copied);
  }

  emailLink(): Promise<void> {
    return this.link('mailto:', (copied) => REGEXP_EMAIL.test(copied) && `mailto:${copied}`);
  }

  telLink(): Promise<void> {
    return this.link(
      'tel:',
      (copied) => REGEXP_TELEPHONE.test(copied) && `tel:${copied.replace(/\s/g, '-')}`,
    );
  }

  /** The prefix makes the line a heading; an empty one ends that. */
  changeTextSize(prefix: string): void {
    this.edit((marked) => changeHeading(marked, prefix));
  }

  insertCustom(text: string): void {
    this.edit((marked) => insert(marked, text));
  }

  togglePreview(): void {
    this.showPreview.update((isShown) => !isShown);
  }

  /**
   * Usable only after the first render; before that there is no textarea and this throws.
   */
  private get field(): HTMLTextAreaElement {
    return this.area()!.input;
  }

  private read(): MarkedText {
    const { value: text, selectionStart: start, selectionEnd: end } = this.field;
    return { text, start, end };
  }

  /**
   * Every change to the text passes here, so this one check covers both a disabled editor and an
   * open preview. The change must be a pure function of what it is given.
   */
  private edit(change: (marked: MarkedText) => MarkedText): void {
    if (this.disabled || this.showPreview()) return;
    const { field } = this;
    const [before, after] = [this.read(), change(this.read())];
    // Bold on "word" in "a word b" gives from 2, to 6 and added "**word**"; the final selection is
    // 4 to 8, again just the word.
    const { from, to, added } = findChange(before.text, after.text);
    // The command works on the focused element and replaces its selection, so focus and range must
    // be set first.
    field.focus();
    field.setSelectionRange(from, to);
    // Only this way can the user undo it, and in one step. With nothing to delete it would take the character before.
    if (added || from < to) document.execCommand(added ? 'insertText' : 'delete', false, added);
    field.setSelectionRange(after.start, after.end);
  }

  /** Around what is selected; markdown ends an address at the first blank. */
  private async link(scheme: string, toAddress: (copied: string) => string | false): Promise<void> {
    // Has to start before the wait, or changes made meanwhile would go unnoticed.
    const isAsLeft = this.watch();
    const address = toAddress(await this.readClipboard());
    // The clipboard may have asked for leave first, and the user has gone on.
    if (!isAsLeft()) return;
    const target = address && !/\s/.test(address) ? address : scheme;
    this.edit((marked) => wrap(marked, '[', `](${target})`));
  }

  /** Answers once whether the text is as it was meanwhile, and nothing outside the editor has taken the focus. */
  private watch(): () => boolean {
    const before = this.read();
    const end = new AbortController();
    let isLeft = false;
    // Once left stays left, even if the focus returns. The toolbar lies inside the box and does
    // not count as leaving.
    const follow = ({ target }: Event) => (isLeft ||= !this.box().nativeElement.contains(target as Node));
    document.addEventListener('focusin', follow, { signal: end.signal });
    return () => {
      // Ends the listening, which is why the answer can be asked for just once.
      end.abort();
      const { text, start, end: selectionEnd } = this.read();
      return !isLeft && text === before.text && start === before.start && selectionEnd === before.end;
    };
  }

  /**
   * Must not reject: link would then stop before asking watch for its answer, and the focus
   * listener would stay on the document.
   */
  private async readClipboard(): Promise<string> {
    try {
      return (await this.clipboard.getText()).trim();
    } catch {
      // Refused, or there is none.
      return '';
    }
  }

  /** Tab belongs to the text; with Shift, or after Escape, it leads on to the next field. */
  private press(event: KeyboardEvent): void {
    // Worked out before the next line overwrites the flag, so that Escape still counts for the Tab
    // after it.
    const leaves = this.hasEscaped || event.shiftKey || event.ctrlKey || event.altKey || event.metaKey;
    this.hasEscaped = event.key === KeyboardKey.Escape;
    if (event.key !== KeyboardKey.Tab || leaves || isComposing(event)) return;
    event.preventDefault();
    this.edit((marked) => continueLists(insert(marked, '\t')));
  }

  private breakLine(event: InputEvent): void {
    const { start, end } = this.read();
    // With a selection the browser's own line break replaces it, whereas insert would keep the
    // selected text.
    if (event.inputType !== 'insertLineBreak' || start !== end) return;
    event.preventDefault();
    this.edit((marked) => continueLists(insert(marked, '\n')));
  }

  private fit(width?: number): void {
    // A missing width or 0 says nothing about the room there is, so the last layout stays.
    if (!width) return;
    const { Normal, Compact, CompactExtraSmall } = layoutSizes;
    // 500 and more is Normal, 350 to 499 Compact, and anything below CompactExtraSmall.
    this.layoutSize.set(width >= 500 ? Normal : width >= 350 ? Compact : CompactExtraSmall);
  }

  private listTools(): Tool[][] {
    const tool = (name: Named, icon: string, run: () => unknown): Tool => ({
      label: this.say(name),
      icon,
      run,
    });
    const menu = (name: Named, icon: string, options: Tool[]): Tool => ({
      label: this.say(name),
      icon,
      options,
    });
    const isWide = this.layoutSize() === layoutSizes.Normal;
    const isNarrow = this.layoutSize() === layoutSizes.CompactExtraSmall;

    // Defined apart because it moves: a button of its own where there is room, the first entry of
    // the formatting menu in the narrowest layout.
    const italic = tool('Italic', 'italic', () => this.italic());
    const more = [
      tool('CodeBlock', 'codeBlock', () => this.codeblock()),
      tool('Code', 'code', () => this.code()),
      tool('Quote', 'quote', () => this.quote()),
    ];
    const links = [
      tool('WebsiteLink', 'earth', () => this.websiteLink()),
      tool('EmailLink', 'mail', () => this.emailLink()),
      tool('PhoneLink', 'telephone', () => this.telLink()),
    ];
    const lists = [
      tool('BulletList', 'bulletList', () => this.unorderedList()),
      tool('NumberList', 'numberList', () => this.orderedList()),
    ];
    // Each inner array is one group of the toolbar.
    return [
      [menu('TextStyles', 'multiText', this.listHeadings())],
      [
        tool('Bold', 'bold', () => this.bold()),
        ...(isNarrow ? [] : [italic]),
        menu('MoreFormatting', 'more', isNarrow ? [italic, ...more] : more),
      ],
      isWide ? links : [menu('Links', 'link', links)],
      isWide ? lists : [menu('Lists', 'bulletList', lists)],
    ];
  }

  /** Each at its own size. */
  private listHeadings(): Tool[] {
    const names: Named[] = ['Normal', 'Heading1', 'Heading2', 'Heading3', 'Heading4', 'Heading5'];
    // The index doubles as the heading level, so the order of the names matters: "Normal" at 0
    // gets an empty prefix, "Heading2" gets "## ".
    return names.map((name, level) => {
      const prefix = level ? `${'#'.repeat(level)} ` : '';
      const label = this.say(name);
      return { label, content: prefix + label, run: () => this.changeTextSize(prefix) };
    });
  }

  private say(name: Named): string {
    return this.text(CommonTK[`MarkdownEditor${name}Label`]);
  }
}
