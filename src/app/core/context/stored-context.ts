import { Service, inject } from '@angular/core';
import { StorageService } from '@library/foundation/device/storage-service';
import {
  Company,
  Definition,
  FormData,
  HierarchyUnitExtended,
  ProjectInfo,
  StructureNode,
  answers,
  isBoolean,
} from '@sdk';
import { Environment } from '../environment';
import { Epoch } from '../epoch';
import { StoredValue } from '../stored-value';
import { PinRecord, isPinRecord } from './pin-record';
import { WindowProject, previewKey, projectKey, structureKey } from './window-project';

export const languageKey = 'KnLanguage';

/** Says whose it is, since another tab may have another project open. */
interface StoredStructure {
  projectId: string;
  preview: boolean;
  root: StructureNode;
}

interface KeptUnit extends HierarchyUnitExtended {
  /** Absent on those of earlier releases. */
  readAt?: number;
}

interface StoredSignIn {
  projectId: string;
  preview: boolean;
  record: FormData;
  /** With which the stay is ended. */
  form?: Definition;
}

/** What the user works in, remembered over restarts: a window stays in its project, and a new one opens the latest. */
@Service()
export class StoredContext {
  /** What the build decides for all its users; what is stored gives way to it. */
  private readonly fixed = inject(Environment).korvane;
  private readonly epoch = inject(Epoch);
  private readonly storage = inject(StorageService);
  private readonly window = inject(WindowProject);
  private readonly stored = {
    preview: new StoredValue<boolean>(this.window, previewKey, isBoolean),
    project: new StoredValue<ProjectInfo>(this.window, projectKey, answers.record),
    structure: new StoredValue<StoredStructure>(this.window, structureKey, answers.withMember('root')),
    signIn: new StoredValue<StoredSignIn>(this.storage, 'VeldraSignIn', answers.withMember('record')),
    company: new StoredValue<Company>(this.storage, 'VeldraCompany', answers.record),
    units: new StoredValue<KeptUnit[]>(this.storage, 'VeldraUnits', answers.list),
    pins: new StoredValue<PinRecord[]>(this.storage, 'VeldraPins', answers.list),
  };

  get preview(): boolean {
    return this.fixed.preview ?? this.stored.preview.value ?? false;
  }
  set preview(preview: boolean) {
    this.stored.preview.value = preview;
  }

  /** Whether the next start will go by it. */
  get isPreviewKept(): boolean {
    return this.stored.preview.isKept;
  }

  get project(): ProjectInfo | null {
    const project = this.stored.project.value;
    return project && this.isOpenHere(project.id) ? project : null;
  }
  set project(project: ProjectInfo | null | undefined) {
    // What was asked for on the way into the first one still counts.
    if (this.project && project?.id !== this.project.id) this.epoch.advance();
    this.stored.project.value = project;
  }

  /** The build may name the only project that opens. */
  isOpenHere(projectId: string): boolean {
    return !this.fixed.projectId || String(projectId) === this.fixed.projectId;
  }

  /** The navigation that the project, or its preview, published when the platform was last asked. */
  get structure(): StructureNode | null {
    const kept = this.stored.structure.value;
    return kept?.projectId === this.project?.id && kept?.preview === this.preview ? kept.root : null;
  }
  set structure(root: StructureNode | null) {
    const { project, preview } = this;
    this.stored.structure.value = root && project && { projectId: project.id, preview, root };
  }

  /** The stay on a site that had not ended when the register was last read: it can be ended without a network. */
  get signIn(): StoredSignIn | null {
    return this.stored.signIn.value;
  }
  set signIn(signIn: StoredSignIn | null | undefined) {
    this.stored.signIn.value = signIn;
  }

  get company(): Company | null {
    return this.stored.company.value;
  }
  set company(company: Company | null | undefined) {
    this.stored.company.value = company;
  }

  /** The user's own. */
  get units(): KeptUnit[] | null {
    return this.stored.units.value;
  }
  set units(units: KeptUnit[] | null | undefined) {
    this.stored.units.value = units;
  }

  /** Those on the device, which another tab may have changed. */
  get pins(): PinRecord[] {
    return (this.stored.pins.shared ?? []).filter(isPinRecord);
  }
  set pins(pins: PinRecord[] | null | undefined) {
    this.stored.pins.value = pins;
  }

  /** As this tab has found or left them. */
  get knownPins(): PinRecord[] {
    return (this.stored.pins.value ?? []).filter(isPinRecord);
  }

  /** Chosen through `TranslationsService`. */
  get language(): string | null {
    return this.storage.loadString(languageKey);
  }

  /** A sign-out keeps the language and the PINs. */
  clear(): void {
    this.structure = null;
    this.signIn = null;
    this.stored.preview.value = null;
    this.project = null;
    this.company = null;
    this.units = null;
  }
}
