/*
 * Builds the forms for uploading a file of users and reads back the file together with the values
 * that apply to everyone in it. The abstract class does the work, while its subclasses supply the
 * context and the common fields. The upload type decides which further fields belong to the form,
 * so the same type has to be passed when building and when reading.
 */
import { Service } from '@angular/core';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { UserAddContext, UserFormContext, UserInviteContext } from '../user-form-context';
import { UserControlKey, UserInfoControlKey, UserInputControlKey } from '../user-keys';
import { NewUser } from './new-user-record';
import { UserFormControl } from './user-form-control';

/** What the columns of a file say of each user; the rest is entered once for all. */
export enum UserCsvUploadType {
  BASIC = 'basic',
  /** Roles, units and claims, too. */
  ADVANCED = 'advanced',
}

export interface UsersUpload {
  file: File;
  /** What all users of the file have in common. */
  additionalData: NewUser;
}

const { CanChangeUsername, ChangePasswordOnNextLogin, Claims, Company, Roles, Units } = UserInfoControlKey;
const { File: FileKey } = UserInputControlKey;

abstract class UsersUploadFormControl extends UserFormControl {
  /**
   * Subclasses set both fields in their initialisers, which run after the base constructor. They
   * may be read in methods, but not while this class is being constructed.
   */
  protected abstract readonly context: UserFormContext;
  protected abstract readonly commonKeys: UserControlKey[];

  buildRoot(uploadType: UserCsvUploadType, data: NewUser = {}): KnControlGroup {
    const keys = [FileKey, ...this.keysOf(uploadType)];
    return this.factory.createControlTree({ context: this.context, keys, data });
  }

  toDataModel(group: KnControlGroup, uploadType: UserCsvUploadType): UsersUpload {
    // The control holds a list, of which only the first file counts. No value and an empty list
    // both end in the error below.
    const [file] = (this.factory.getModelValue(group, FileKey) ?? []) as File[];
    if (!file) throw new Error('UsersUploadFormControl: no file was chosen');
    return { file, additionalData: this.read(group, this.keysOf(uploadType)) };
  }

  /**
   * With a basic file, units, roles and claims are entered in the form. An advanced file brings
   * them itself, so only the common fields remain.
   */
  private keysOf(uploadType: UserCsvUploadType): UserControlKey[] {
    return uploadType === UserCsvUploadType.BASIC
      ? [...this.commonKeys, Units, Roles, Claims]
      : this.commonKeys;
  }
}

/** New users from a file. */
@Service()
export class UsersAddUploadFormControl extends UsersUploadFormControl {
  protected readonly context = UserAddContext;
  protected readonly commonKeys = [Company, ChangePasswordOnNextLogin];
}

/** Invitations from a file. */
@Service()
export class UsersInviteUploadFormControl extends UsersUploadFormControl {
  protected readonly context = UserInviteContext;
  protected readonly commonKeys = [CanChangeUsername, Company];

  override toDataModel(group: KnControlGroup, uploadType: UserCsvUploadType): UsersUpload {
    const { file, additionalData } = super.toDataModel(group, uploadType);
    // The default stands first, so a value from the form replaces it, and the flag is there even
    // if the form gave none.
    return { file, additionalData: { canChangeUsername: false, ...additionalData } };
  }
}
