import { UsersBulkResult, judgeFailure } from '@sdk';

/** The tries of one screen: after one without an answer, the next may be refused for users who exist since. */
export class Tries {
  private isUnanswered = false;

  async follow(answer: Promise<UsersBulkResult>): Promise<UsersBulkResult> {
    try {
      return await answer;
    } catch (failure) {
      this.isUnanswered ||= judgeFailure(failure) !== 'refused';
      throw failure;
    }
  }

  mayHaveSucceeded({ errors }: UsersBulkResult): boolean {
    return this.isUnanswered && errors.length > 0;
  }
}
