#include "net/text_groups.h"

namespace {

struct ReadField {
  void operator()(std::string* text) const {
    *text = tokens.Get();
    tokens.Next();
  }
  void operator()(int* number) const { *number = tokens.Int(); }
  void operator()(float* number) const { *number = tokens.Float(); }

  Tokens& tokens;
};

}  // namespace

bool ReadFields(Tokens& tokens, std::initializer_list<XTextField> fields) {
  for (const XTextField& field : fields) {
    if (tokens.IsEnd()) return false;
    std::visit(ReadField{tokens}, field);
  }
  return true;
}
