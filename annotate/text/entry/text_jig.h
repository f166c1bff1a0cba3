// The drag that places a single-line text.
#pragma once

#include <memory>

#include "platform/kernel/entities/text/text.h"
#include "platform/package/symbol_jig.h"

class TSimgleRowTextJig : public TSymbEdJig {
 public:
  // Takes the text over until the drawing has it.
  explicit TSimgleRowTextJig(TDbText* text) : text_(text) {
    setUserInputControls(kNullResponseAccepted | kAccept3dCoordinates);
  }
  // RTNORM: the text is in the drawing, unless it shows nothing; after anything else it is gone. Keywords
  // count from 1.
  int DoIt(int* keyword = nullptr) override;
  bool update() override;
  AcDbEntity* entity() const override { return text_.get(); }

 private:
  std::unique_ptr<TDbText> text_;
};
